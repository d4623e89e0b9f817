/*
 * Shows how long the selected session still runs. The server gives a remaining time and the moment
 * it was stated; a clock in the browser counts down from there each second, and the query is
 * refreshed every 30 seconds to correct it. A setting decides whether the display is shown, and
 * its Hide button switches that setting off.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { useGetSessionForSessionTimeRemainingQuery } from '../../api/generated/operations/GetSessionForSessionTimeRemaining.ts';
import { timeHMSString } from '../../domain/time.ts';
import { IconButton } from '../../ui/Button.tsx';
import { RefreshCw, X } from '../../ui/icons.ts';
import { getUserID } from '../base/loginChecks.ts';
import { config_default } from '../base/settings.ts';

const setting = 'session.showSessionTimeRemaining';

/** Follows the switch, whichever screen moves it. */
export function useShowsSessionTimeRemaining() {
  // Anything but true, such as a setting never made, counts as off.
  const [shows, setShows] = useState(() => config_default.get(setting) === true);
  // What onDidChange returns becomes the cleanup of the effect.
  useEffect(() => config_default.onDidChange(setting, () => setShows(config_default.get(setting) === true)), []);
  return shows;
}

/** Seconds that a session still had when the server last said so, less those that have passed since. */
function useSecondsRemaining(sessionID: string) {
  const client = useQueryClient();
  // Date.now is passed uncalled, so React calls it only for the first render.
  const [now, setNow] = useState(Date.now);
  const { data } = useGetSessionForSessionTimeRemainingQuery({ id: sessionID }, { enabled: !!sessionID });
  const { timeRemaining, timeRemainingUpdatedAt } = data?.session ?? {};
  // Not a number while the server has never said it.
  const seconds = (timeRemaining ?? 0) - (now - Date.parse(timeRemainingUpdatedAt ?? '')) / 1000;

  // With 600 seconds stated 45 seconds ago, 555 are left. NaN < 0 is false, so the clock keeps
  // running while no time is known.
  const isOver = seconds < 0;
  useEffect(() => {
    if (isOver) return;
    const clock = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(clock);
  }, [isOver]);
  // Goes on after the end too: if the server then states a longer time, seconds rises above zero
  // and the clock starts again.
  useEffect(() => {
    // Must match the key under which the query is cached, or the refresh would reach nothing.
    const queryKey = ['GetSessionForSessionTimeRemaining', { id: sessionID }];
    const refresh = setInterval(() => void client.invalidateQueries({ queryKey }), 30_000);
    return () => clearInterval(refresh);
  }, [client, sessionID]);
  return seconds;
}

type SessionTimeRemainingProps = { sessionID: string; collapsed: boolean };

export function SessionTimeRemaining({ sessionID, collapsed }: SessionTimeRemainingProps) {
  const client = useQueryClient();
  const seconds = useSecondsRemaining(sessionID);
  // Setting the value notifies the hook above, which takes the display away; the cached person
  // info is marked as stale as well.
  function hide() {
    config_default.set(setting, false);
    void client.invalidateQueries({ queryKey: ['GetPersonInfo', { id: getUserID() }] });
  }
  // The missing session is tested first, because without one the seconds are not a number and
  // would be formatted as a time.
  const time = !sessionID ? (
    <RefreshCw size={14} aria-label="No session selected" />
  ) : seconds < 0 ? (
    'SESSION ENDED'
  ) : (
    timeHMSString(seconds)
  );
  if (collapsed)
    return (
      <b title="TIME REMAINING" className="px-1 text-center text-2xs font-semibold text-strong">
        {time}
      </b>
    );
  return (
    <section className="w-full border border-line px-2 pt-1 pb-1.5 text-2xs">
      <header className="flex items-center justify-between text-muted">
        TRACK STATE
        <IconButton small icon={X} label="Hide" onClick={hide} />
      </header>
      <div className="text-muted">TIME REMAINING</div>
      <b className="flex min-h-4.5 items-center text-md font-semibold text-strong">{time}</b>
    </section>
  );
}
