/*
 * Switches the stored token between two people and nobody, and expects a draft only under the
 * person who wrote it.
 */
import { expect, test } from 'vitest';
import { config_default } from '../../frame/base/settings.ts';
import { draftOf, keepDraft } from './conversations.ts';

/**
 * Only the middle part of the token is filled; `exp` counts seconds and lies decades ahead.
 */
const signIn = (sub: string) => config_default.set('security.jwt', `.${btoa(JSON.stringify({ sub, exp: 4e9 }))}.`);

test('what somebody has begun to write waits for them, and nobody else finds it', () => {
  signIn('tom');
  keepDraft('', 'Is the left');
  config_default.set('security.jwt', '');
  expect(draftOf('')).toBe('');
  signIn('marta');
  expect(draftOf('')).toBe('');
  signIn('tom');
  expect(draftOf('')).toBe('Is the left');
});
