import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { config_default } from './base/settings.ts';
import { useDraft } from './useDraft.ts';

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
