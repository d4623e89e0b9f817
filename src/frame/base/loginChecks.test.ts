/*
 * Stores hand-made tokens in the settings and checks that user, role and team are read from
 * whichever token lies there now.
 */
import { beforeEach, expect, test } from 'vitest';
import { getUserID, hasRequiredRoles, hasRequiredTeam } from './loginChecks.ts';
import { config_default } from './settings.ts';

/**
 * Only the middle part is decoded, so the outer two may be anything.
 */
const signIn = (claims: object) => config_default.set('security.jwt', `a.${btoa(JSON.stringify(claims))}.c`);

beforeEach(() => {
  localStorage.clear();
  signIn({ sub: 'ann', role: 'MECHANIC', team: 'red' });
});

test('rights follow the stored token', () => {
  expect(getUserID()).toBe('ann');
  expect([undefined, null, [], ['MECHANIC'], ['ADMIN']].map(hasRequiredRoles)).toEqual([
    true,
    true,
    false,
    true,
    false,
  ]);
  expect([hasRequiredTeam('red'), hasRequiredTeam('blue'), hasRequiredTeam(), hasRequiredTeam('', false)]).toEqual([
    true,
    false,
    true,
    false,
  ]);
  // Text that is no token yields no claims instead of throwing.
  config_default.set('security.jwt', 'no token');
  expect([getUserID(), hasRequiredRoles(['MECHANIC']), hasRequiredTeam('red')]).toEqual([undefined, false, false]);
});
