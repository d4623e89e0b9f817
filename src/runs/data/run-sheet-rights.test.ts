/*
 * Signs somebody in by writing a login to the settings, then asks whether that person may change a
 * run sheet: first for a table of roles, lists and teams, then with a lock and with no login left.
 */
import { beforeEach, expect, test } from 'vitest';
import { config_default } from '../../frame/base/settings.ts';
import { isRunSheetEditable, isRunSheetEditableByPermission } from './run-sheet-rights.ts';

const signIn = (role: string, contestantIDs?: string[] | null) => {
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role, team: 'a' }))}.c`);
  // Null is written, while undefined leaves the setting as the cleared storage has it; a MECHANIC
  // is refused either way.
  if (contestantIDs !== undefined) config_default.set('security.editableContestantIDs', contestantIDs);
};
const car = (teamID: string | null, contestantID: string | null = 'car7') => ({ teamID, contestantID });

beforeEach(() => localStorage.clear());

// Everybody signs in with team a. An empty list lets a MECHANIC change car7, but ['car8'] refuses
// it, and a sheet without a contestant too.
test.each([
  ['ADMIN', null, car('b'), true],
  ['MECHANIC', [], car('a'), true],
  ['MECHANIC', [], car(null), true],
  ['MECHANIC', [], car('b'), false],
  ['MECHANIC', ['car7'], car('a'), true],
  ['MECHANIC', ['car8'], car('a'), false],
  ['MECHANIC', ['car8'], car('a', null), false],
  ['MECHANIC', null, car('a'), false],
  ['MECHANIC', undefined, car('a'), false],
  ['SETUP_REVIEWER', [], car('a'), true],
  ['SETUP_REVIEWER', [], car(null), false],
  ['SETUP_REVIEWER', [], car('b'), false],
  ['DRIVER', [], car('a'), false],
])('%s with the list %j and %j: %s', (role, contestantIDs, runSheet, isAllowed) => {
  signIn(role, contestantIDs);
  expect(isRunSheetEditable(runSheet)).toBe(isAllowed);
});

test('a lock holds for everybody, but not for what hangs on the run sheet', () => {
  signIn('ADMIN');
  const locked = { ...car('a'), isLocked: true };
  expect([isRunSheetEditable(locked), isRunSheetEditableByPermission(locked)]).toEqual([false, true]);
  localStorage.clear();
  // Without a login even the sheet that has no team is refused, which a MECHANIC may change in the
  // table.
  expect(isRunSheetEditable(car(null))).toBe(false);
});
