/*
 * Plays the editor and the server against the hook: typing, saving, values that arrive from
 * outside, and refusals. After such steps the tests look at the shown value, the number of reloads
 * and the other side's value in a conflict.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useRemoteEditableState } from './useRemoteEditableState.ts';

const isEqual = (a: string, b: string) => a === b;
type Props = { remote: string; refused?: { value: string; reason: string } };

function open(remote: string) {
  const { result, rerender } = renderHook(
    ({ remote, refused }: Props) => useRemoteEditableState(remote, { isEqual, refused }),
    { initialProps: { remote } as Props },
  );
  // Without a conflict "theirs" is undefined, which toEqual ignores. An expectation that leaves it
  // out thus says that there is none.
  const shown = () => ({
    value: result.current.value,
    reloads: result.current.reloadKey,
    theirs: result.current.conflict?.remote,
  });
  return {
    shown,
    type: (text: string) => act(() => result.current.setValue(text)),
    save: () => act(() => result.current.markSent()),
    receive: (remote: string, refused?: Props['refused']) => rerender({ remote, refused }),
    resolve: (choice: 'mine' | 'theirs') => act(() => result.current.resolveConflict(choice)),
  };
}

test('a change from outside shows where nothing was edited, and never over an edit', () => {
  const note = open('a');
  note.receive('b');
  expect(note.shown()).toEqual({ value: 'b', reloads: 1 });
  note.type('mine');
  // The server now has what is already on the screen, so the editor need not begin anew.
  note.receive('mine');
  expect(note.shown()).toEqual({ value: 'mine', reloads: 1 });
  note.type('mine, longer');
  note.receive('theirs');
  // A second foreign value replaces the first in the open conflict, while the typed one stays.
  note.receive('theirs, longer');
  expect(note.shown()).toEqual({ value: 'mine, longer', reloads: 1, theirs: 'theirs, longer' });
  note.resolve('mine');
  expect(note.shown()).toEqual({ value: 'mine, longer', reloads: 1 });
  // The kept text still differs from what the server had, so this is a new conflict.
  note.receive('again');
  note.resolve('theirs');
  expect(note.shown()).toEqual({ value: 'again', reloads: 2 });
});

test('whoever writes on before their own save shows again is not asked about it', () => {
  const note = open('a');
  for (const text of ['a b', 'a b c']) {
    note.type(text);
    note.save();
  }
  note.type('a b c d');
  // Both saves are still awaited. This one settles the first, the next one the second.
  note.receive('a b');
  note.receive('a b c');
  expect(note.shown()).toEqual({ value: 'a b c d', reloads: 0 });
  // No save is awaited any more, so the same text now counts as somebody else's.
  note.receive('a b');
  expect(note.shown()).toEqual({ value: 'a b c d', reloads: 0, theirs: 'a b' });
});

test('what the server did not take stays with its author', () => {
  const note = open('a');
  const refused = { value: 'mine', reason: 'no' };
  note.type('mine');
  note.receive('mine');
  note.receive('theirs', refused);
  expect(note.shown()).toEqual({ value: 'mine', reloads: 0, theirs: 'theirs' });
  note.resolve('theirs');
  // The refusal is gone and the value is already known: no further reload.
  note.receive('theirs');
  expect(note.shown()).toEqual({ value: 'theirs', reloads: 1 });
});
