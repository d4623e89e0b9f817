/*
 * Checks palette drags, the saved state, the condensed strip and the divider lines without drawing
 * the editor. Sequences are written as short texts, one letter a lap: lapsOf turns them into laps
 * and textOf turns laps back, so expected results can be read at a glance.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { condensedLaps, type StripLap } from './condensed-laps.ts';
import { insertLapAt, shouldRenderLapSequenceDividerColumn, toLapSequenceInput } from './lap-sequence.ts';
import { dropLapType, GRID_ID, hoverWithLapType, moveLap } from './palette-drag.ts';
import { useLapSequenceEditorState } from './useLapSequenceEditorState.ts';

/**
 * Each key is the first letter of its type in lower case, which textOf relies on.
 */
const types = { o: 'OUT', p: 'PUSH', c: 'COOL', i: 'IN' } as const;
/** "opi" are three stored laps, with the ids o0, p1 and i2. */
const lapsOf = (text: string) =>
  [...text].map((letter, index) => ({ _id: `${letter}${index}`, lapType: types[letter as 'o'], NLap: index + 1 }));
const textOf = (laps: readonly { lapType?: string | null }[]) =>
  laps.map(({ lapType }) => lapType?.[0].toLowerCase()).join('');

// The path lists what the pointer passes over, in order; undefined means that it has left the drop
// targets.
test.each([
  ['into the empty area', '', [GRID_ID], 'c'],
  ['onto the area behind the laps', 'opi', [GRID_ID], 'opic'],
  ['onto a lap, which makes room', 'opi', ['p1'], 'ocpi'],
  ['over several laps, the last of which counts', 'opi', ['i2', 'p1', GRID_ID, 'o0'], 'copi'],
  ['and taken away again', 'opi', ['p1', undefined], 'opi'],
])('a lap type is dropped %s', (_, before, path, after) => {
  // Each step starts from the result of the one before, so a ghost that was left behind would show
  // up as a second "c".
  const hovered = path.reduce<ReturnType<typeof hoverWithLapType>>(
    (laps, over) => hoverWithLapType(laps, 'COOL', over),
    lapsOf(before),
  );
  expect(textOf(hovered)).toBe(after);
  // It lies over its own ghost by then.
  const over = path.at(-1) && (path.at(-1) === GRID_ID ? GRID_ID : 'palette::ghost');
  // The drop must leave the order as the hover showed it.
  const dropped = dropLapType(hovered, 'COOL', over);
  expect(textOf(dropped)).toBe(after);
  // Saved numbers follow the place, from 1 without gaps, whatever NLap the laps had.
  expect(toLapSequenceInput(dropped).map(({ NLap }) => NLap)).toEqual(dropped.map((_, index) => index + 1));
  // Without a ghost the lap goes before the one that it is dropped on.
  if (path.length === 1) expect(textOf(dropLapType(lapsOf(before), 'COOL', path[0]))).toBe(after);
});

test('a sequence is changed as long as it says something else than what is saved', () => {
  // The trailing null must not become a lap: the text at the end has none.
  const { result } = renderHook(() => useLapSequenceEditorState({ initialLapSequence: [...lapsOf('oppi'), null] }));
  const edit = (change: Parameters<typeof result.current.setEditedLapSequence>[0]) => {
    act(() => result.current.setEditedLapSequence(change));
    return result.current.isDirty;
  };
  // oppi becomes ppio, and the next move restores oppi, which counts as unchanged again.
  expect(edit((laps) => moveLap(laps, 'o0', 'i3'))).toBe(true);
  expect(edit((laps) => moveLap(laps, 'o0', 'p1'))).toBe(false);
  // A new lap of the same type is another lap.
  expect(edit((laps) => insertLapAt(laps.slice(1), 'p1', 'before', 'OUT'))).toBe(true);
  act(() => result.current.markEditedLapSequenceAsSaved());
  expect(result.current.isDirty).toBe(false);
  // Both in one event
  act(() => {
    // The second call has to build on the first before anything is rendered, or the two COOL laps
    // would be lost. The request for 101 laps is over the limit and adds nothing, not even a part
    // of them.
    result.current.appendLaps('COOL', 2);
    result.current.appendLaps('IN', 1);
    result.current.appendLaps('IN', 101);
  });
  expect(textOf(result.current.editedLapSequence)).toBe('oppicci');
});

// Three equal laps stay single, four become one item.
test.each([
  ['ppppppppcc', '1-8 9 10'],
  ['opppi', '1 2 3 4 5'],
  ['oppppi', '1 2-5 6'],
])('the strip of %s', (laps, expected) => {
  const items = condensedLaps(lapsOf(laps));
  expect(items.map(({ first, last }) => (first === last ? first : `${first}-${last}`)).join(' ')).toBe(expected);
});

test('what is driven is told from what is still to come, and lines stand after five laps', () => {
  // All ten laps have the same type, so only the completed flag can split them after lap 4.
  const laps: StripLap[] = lapsOf('pppppppppp').map((lap, index) => ({ ...lap, showAsCompleted: index < 4 }));
  expect(condensedLaps(laps)).toMatchObject([
    { first: 1, last: 4, isCompleted: true },
    { first: 5, last: 10, isCompleted: false },
  ]);
  const places = (lapsPerRow?: number) =>
    Array.from({ length: 46 }, (_, index) => index).filter((index) =>
      shouldRenderLapSequenceDividerColumn(index, lapsPerRow),
    );
  // Index 10 starts a row of ten and gets no line; with forty in a row it does, and only index 40
  // is left out.
  expect([places(), places(40)]).toEqual([
    [5, 15, 25, 35, 45],
    [5, 10, 15, 20, 25, 30, 35, 45],
  ]);
});
