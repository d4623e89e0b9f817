/*
 * Signs persons in at several servers through `changeAPIAddress` and looks at which filters,
 * selections and units stand afterwards. Choices live in two places, localStorage and the
 * settings, and both have to change together with server and person. Each test begins with empty
 * storage and nobody signed in, then goes back and forth to see that what was chosen returns.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { exchangeChoices, keepForEach } from '../frame/base/exchangeChoices.ts';
import { config_default } from '../frame/base/settings.ts';
import { whenPersonChanges } from './cacheOwner.ts';
import { changeAPIAddress } from './changeAPIAddress.ts';

// `changeAPIAddress` ends by renewing the subscription client, which does nothing here.
vi.mock('./subscriptions.ts', () => ({ reinitializeSubscriptionClient() {}, reconnectNow() {} }));

const signIn = (sub: string, address = 'http://track') =>
  changeAPIAddress(address, true, { 'security.jwt': `x.${btoa(JSON.stringify({ sub }))}.x` });

const filter = 'my-jobs.issueIDs';
const selection = 'runsheet.mainviewSelections';
const shown = () => [localStorage.getItem(filter), config_default.get(selection).eventID ?? null];
function choose(brakes: string, eventID: string) {
  localStorage.setItem(filter, brakes);
  config_default.set(selection, { eventID });
}

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  config_default.set('security.jwt', '');
});

test('filters and selection stay with their server, and are there again on the way back', () => {
  signIn('tom');
  choose('["brakes"]', 'e1');
  signIn('tom', 'http://factory/graphql');
  expect(shown()).toEqual([null, null]);
  choose('["gearbox"]', 'e2');
  signIn('tom', 'http://factory');
  expect(shown()).toEqual(['["gearbox"]', 'e2']);
  const heard: unknown[] = [];
  const stop = whenPersonChanges(() => heard.push(shown()));
  signIn('tom');
  // Two equal entries: one read now, one heard by the listener. It ran once, as the address
  // changed and the token stayed the same, and it found the choices of the new server already in
  // place.
  expect([shown(), ...heard]).toEqual(Array(2).fill(['["brakes"]', 'e1']));
  stop();
});

test('units stay as they were until a person chooses others', () => {
  const unit = 'tyres.pressureUnit';
  const chosen = () => localStorage.getItem(unit);
  keepForEach(unit);
  signIn('tom');
  localStorage.setItem(unit, '"PSI"');
  signIn('tom-there', 'http://factory');
  // Unlike a filter, which is empty for a newcomer, a unit passes on to whoever has none kept yet.
  expect(chosen()).toBe('"PSI"');
  signIn('marta');
  expect(chosen()).toBe('"PSI"');
  localStorage.setItem(unit, '"BAR"');
  signIn('tom');
  expect(chosen()).toBe('"PSI"');
  signIn('marta');
  expect(chosen()).toBe('"BAR"');
});

test('the same server under another form of its address is the same', () => {
  signIn('tom', 'team.example.com');
  choose('["brakes"]', 'e1');
  // As a start with "--server" leaves it.
  config_default.set('api.address', 'https://team.example.com/');
  // The setting holds the long form now, which `changeAPIAddress` would have shortened to
  // `team.example.com`. Exchanging a server for itself must leave the choices as they are.
  exchangeChoices('https://team.example.com/', 'https://team.example.com/', 'tom');
  expect(shown()).toEqual(['["brakes"]', 'e1']);
  signIn('tom', 'https://team.example.com');
  expect(shown()).toEqual(['["brakes"]', 'e1']);
});

test('each person of a machine has their own, and the first takes over what was kept for everybody', () => {
  config_default.set('api.address', 'http://track');
  choose('["brakes"]', 'e1');
  // As the login page does with the address that is typed there.
  changeAPIAddress('http://factory');
  changeAPIAddress('http://track');
  signIn('tom');
  expect(shown()).toEqual(['["brakes"]', 'e1']);

  keepForEach('new-list.filter');
  localStorage.setItem('new-list.filter', '1');
  // Signing out this way exchanges nothing, so Tom's choices still lie in the storage when Marta
  // comes. They have to be put away under his name, not handed to her.
  config_default.set('security.jwt', '');
  signIn('marta');
  expect([...shown(), localStorage.getItem('new-list.filter')]).toEqual([null, null, null]);
  choose('["gearbox"]', 'e2');
  signIn('tom');
  expect([...shown(), localStorage.getItem('new-list.filter')]).toEqual(['["brakes"]', 'e1', '1']);
  signIn('marta');
  expect(shown()).toEqual(['["gearbox"]', 'e2']);
});
