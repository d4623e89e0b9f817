import { isEqual } from 'es-toolkit';
import { useSyncExternalStore } from 'react';
import { laptopZone } from '../../domain/zones.ts';
import { config_default } from '../../frame/base/settings.ts';
import { timeLocale } from '../../frame/base/timeLocale.ts';

export type TimeZoneSelect = 'UTC' | 'TRACK' | 'LAPTOP';

/** On which clock and in which language the person reads times now. */
export interface Clock {
  preference: TimeZoneSelect;
  locale: string;
  /** The zone of this machine */
  laptopZone: string;
}

/** Milliseconds. No browser tells that a laptop has woken in another time zone. */
const PAUSE = 10_000;

const read = (): Clock => ({
  preference: config_default.get('timezone.preference') || 'LAPTOP',
  locale: timeLocale(),
  laptopZone: laptopZone(),
});

let clock = read();
const followers = new Set<() => void>();
let stopLooking = () => {};

function look() {
  const now = read();
  if (isEqual(now, clock)) return;
  clock = now;
  for (const tell of [...followers]) tell();
}

/** Once for the whole page, however many times it shows. */
function startLooking() {
  const timer = setInterval(look, PAUSE);
  const settings = ['timezone.preference', 'timezone.timeLocale'].map((key) => config_default.onDidChange(key, look));
  window.addEventListener('focus', look);
  return () => {
    clearInterval(timer);
    for (const stop of settings) stop();
    window.removeEventListener('focus', look);
  };
}

function follow(tell: () => void) {
  if (!followers.size) stopLooking = startLooking();
  followers.add(tell);
  return () => {
    followers.delete(tell);
    if (!followers.size) stopLooking();
  };
}

function current() {
  // While nobody follows it, nobody looks.
  if (!followers.size) look();
  return clock;
}

/** Whoever writes a time asks here, and is drawn anew when the person chooses another clock or has flown to another zone. */
export const useClock = (): Clock => useSyncExternalStore(follow, current);
