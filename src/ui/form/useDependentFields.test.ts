/*
 * Runs the hook on a real form and checks which lower choices a changed one empties.
 */
import { act, renderHook } from '@testing-library/react';
import { useForm } from 'react-hook-form';
import { expect, test } from 'vitest';
import { useDependentFields } from './useDependentFields.ts';

const nothing = { event: '', session: '', run: '' };
const chain = { nothing, below: { event: ['session'], session: ['run'] } } as const;

test('a choice in a form clears what lies below it, unless it stays the same', () => {
  const { result } = renderHook(() => {
    const form = useForm({ defaultValues: { event: 'a', session: 'a1', run: 'a11' } });
    useDependentFields(form, chain);
    return form;
  });
  const choose = (values: Partial<typeof nothing>) =>
    act(() => {
      for (const [name, value] of Object.entries(values)) result.current.setValue(name as keyof typeof nothing, value);
    });
  // Setting the value that is already there counts as no change, so nothing below is cleared.
  choose({ event: 'a' });
  expect(result.current.getValues()).toEqual({ event: 'a', session: 'a1', run: 'a11' });
  // `chain` names only `session` directly below `event`, yet `run` has to go as well.
  choose({ event: 'b' });
  expect(result.current.getValues()).toEqual({ event: 'b', session: '', run: '' });
  // The order matters: `session` clears `run` first, and only then is `run` set. The other way
  // round, `b11` would be lost.
  choose({ session: 'b1', run: 'b11' });
  expect(result.current.getValues()).toEqual({ event: 'b', session: 'b1', run: 'b11' });
});
