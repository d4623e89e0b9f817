/*
 * Checks that drafts are kept apart by person and outlive their field, and that moving one adds to
 * the text at its new place.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { config_default } from './base/settings.ts';
import { moveDraft, useDraft } from './useDraft.ts';

/**
 * Only the middle part of the token is filled. Its exp counts in seconds and lies decades ahead,
 * so the sign-in doesn't run out.
 */
const signIn = (sub: string) => config_default.set('security.jwt', `.${btoa(JSON.stringify({ sub, exp: 4e9 }))}.`);
/** What stands in the field, of whoever is here now. */
const textNow = () => renderHook(() => useDraft('chat')).result.current[0];

test('what somebody has begun to write waits for them, and nobody else finds it', () => {
  signIn('tom');
  const { result, unmount } = renderHook(() => useDraft('chat'));
  act(() => result.current[1]('Is the left'));
  unmount();
  config_default.set('security.jwt', '');
  expect(textNow()).toBe('');
  signIn('marta');
  expect(textNow()).toBe('');
  signIn('tom');
  expect(textNow()).toBe('Is the left');
});

test('what was written on for something new goes along with it, behind what is there', () => {
  // Two fields stay mounted, so each move must also show in them: 'And' goes over first, the fresh
  // field is empty again, and ' who' is then added behind it.
  const [fresh, made] = ['new', 'made'].map((place) => renderHook(() => useDraft(place)).result);
  for (const text of ['And', ' who']) {
    act(() => fresh.current[1](text));
    act(() => moveDraft('new', 'made'));
  }
  expect([fresh.current[0], made.current[0]]).toEqual(['', 'And who']);
});
