/*
 * Renders the hook alone and asks the shared register of forms which moves would lose something.
 */
import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { losesUnsavedChanges, useUnsavedChanges } from './unsaved.ts';

test('a form with tabs loses nothing when its person moves between them', () => {
  const { rerender, unmount } = renderHook(({ isDirty }) => useUnsavedChanges(isDirty, { within: '/specs/7' }), {
    initialProps: { isDirty: true },
  });
  // Case is ignored, and "/specs/70/" doesn't start with "/specs/7/" because both sides get a
  // closing slash.
  const paths = ['/specs/7/Mass', '/SPECS/7', '/specs/70', '/home'];
  expect(paths.map((path) => losesUnsavedChanges(path))).toEqual([false, false, true, true]);
  expect(losesUnsavedChanges()).toBe(true);
  rerender({ isDirty: false });
  expect(losesUnsavedChanges('/home')).toBe(false);
  // Dirty once more, so that the last check depends on the unmount clearing the entry.
  rerender({ isDirty: true });
  unmount();
  expect(losesUnsavedChanges('/home')).toBe(false);
});

test('a form that is being saved may leave the screen, unless that fails', () => {
  renderHook(() => useUnsavedChanges(true, { isSaving: true }));
  expect(losesUnsavedChanges('/home')).toBe(false);
  expect(losesUnsavedChanges('/home', true)).toBe(true);
});
