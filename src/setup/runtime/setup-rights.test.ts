/*
 * Checks who may edit, lock and unlock a setup, by role and team.
 */
import { expect, test } from 'vitest';
import { config_default } from '../../frame/base/settings.ts';
import { canEditLayoutItem, canSwitchLock } from './setup-rights.ts';

const open = { teamID: 'red' };
const locked = { ...open, isLocked: true };

/** Whether a person may edit an open setup of the red team, lock it, and unlock it. */
test.each([
  ['ADMIN', 'blue', [true, true, true]],
  ['CAR_ENGINEER', 'red', [true, true, true]],
  ['CAR_ENGINEER', 'blue', [false, false, false]],
  ['MECHANIC', 'red', [true, true, false]],
  ['READ_ONLY', 'red', [false, false, false]],
])('%s of team %s', (role, team, expected) => {
  // The rights functions take no person, so each row signs one in through the settings before it
  // calls them.
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role, team }))}.c`);
  config_default.set('security.editableContestantIDs', []);
  expect([canEditLayoutItem(null, open), canSwitchLock(open), canSwitchLock(locked)]).toEqual(expected);
  // The lock stops editing even for those who may open it, such as ADMIN.
  expect(canEditLayoutItem(null, locked)).toBe(false);
});
