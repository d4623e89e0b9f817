import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { losesUnsavedChanges, useUnsavedChanges } from './unsaved.ts';

test('a form with tabs loses nothing when its person moves between them', () => {
  const { rerender, unmount } = renderHook(({ isDirty }) => useUnsavedChanges(isDirty, '/specs/7'), {
    initialProps: { isDirty: true },
  });
  expect(['/specs/7/Mass', '/SPECS/7', '/specs/70', '/home'].map(losesUnsavedChanges)).toEqual([
    false,
    false,
    true,
    true,
  ]);
  expect(losesUnsavedChanges()).toBe(true);
  rerender({ isDirty: false });
  expect(losesUnsavedChanges('/home')).toBe(false);
  rerender({ isDirty: true });
  unmount();
  expect(losesUnsavedChanges('/home')).toBe(false);
});
