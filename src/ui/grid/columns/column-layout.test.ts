/*
 * Checks the pure layout functions through a short text notation: `layout` parses a line into
 * entries and `written` turns the result back, so one string comparison covers order, visibility
 * and pins at once. The tables go from merging a saved layout, over a group that is folded into
 * one entry and unfolded again, to moving a single column.
 */
import { expect, test } from 'vitest';
import {
  type ColumnLayoutEntry,
  collapseLayoutColumns,
  expandLayoutColumns,
  mergeGroupedLayout,
  mergeSavedLayout,
  moveLayoutColumn,
} from './column-layout.ts';

/** "<name -mileage fp1>" are a pinned, a hidden, a plain and a right-pinned column. */
const layout = (text: string): ColumnLayoutEntry[] =>
  text.split(' ').map((word) => ({
    colId: word.replace(/^[<-]+|>$/g, ''),
    hide: word.includes('-'),
    pinned: word.startsWith('<') ? 'left' : word.endsWith('>') ? 'right' : null,
  }));
/**
 * The reverse of `layout`, with "<" before "-" as in "<-fp1". Any "-" in a word counts as hidden
 * there, so the ids used here must do without one.
 */
const written = (entries: readonly ColumnLayoutEntry[]) =>
  entries
    .map(
      ({ colId, hide, pinned }) =>
        `${pinned === 'left' ? '<' : ''}${hide ? '-' : ''}${colId}${pinned === 'right' ? '>' : ''}`,
    )
    .join(' ');

// In the second row "rim" is missing from the saved layout, so it goes behind "type", its
// neighbour in the defaults; sorting by pin then brings "name" to the front. In the last row "set"
// has no neighbour before it and is put at index 0, but the sort still places it after the pinned
// "name".
test.each([
  ['nothing saved', '<name type -rim', '', '<name type -rim'],
  ['a new column stands beside its neighbour', '<name type -rim weight', 'weight <name type', '<name weight type -rim'],
  ['a column that is gone is forgotten', '<name type', '<name old -type', '<name -type'],
  ['a new first column stands first', 'set <name type', '<name type', '<name set type'],
])('a saved layout: %s', (_, defaults, saved, expected) => {
  expect(written(mergeSavedLayout(layout(defaults), saved ? layout(saved) : undefined))).toBe(expected);
});

const group = { id: 'events', colIds: new Set(['in', 'fp1', 'total']) };

// The defaults fold to a shown, unpinned "events", and only what differs from that is imposed on
// the members. So pinning "events" pins all three, while "fp1" stays hidden because the visibility
// of the entry didn't change.
test.each([
  ['untouched, each column stays as it was', '<name in -fp1 total', '<name events', '<name in -fp1 total'],
  ['hidden, all are', '<name in -fp1 total', '<name -events', '<name -in -fp1 -total'],
  ['pinned, all are', 'name in -fp1 total', '<events name', '<in <-fp1 <total name'],
  ['moved, all go along', 'name in -fp1 total type', 'events name type', 'in -fp1 total name type'],
])("a screen's own columns: %s", (_, defaults, saved, expected) => {
  expect(written(mergeGroupedLayout(layout(defaults), layout(saved), group))).toBe(expected);
});

test('columns that a new event brings are there with the saved layout of the others', () => {
  const before = layout('<name in -fp1 total weight');
  const saved = collapseLayoutColumns(before, group.colIds, group.id);
  const more = { id: 'events', colIds: new Set([...group.colIds, 'in2', 'total2']) };
  const defaults = layout('weight <name in -fp1 total in2 total2');
  expect(written(mergeGroupedLayout(defaults, saved, more))).toBe('<name in -fp1 total in2 total2 weight');
  // Members come out only where the group's entry stands: without "events" in the layout none are
  // added.
  expect(written(expandLayoutColumns(layout('name'), before, group.colIds, group.id))).toBe('name');
});

// The place counts without the moved column. For "name" to 2 the others are "set type rim", so it
// lands behind the loose "type" and loses its pin; at 1 it stands between the pinned "set" and
// "type", where either would do, and keeps it.
test.each([
  ['among the pinned ones', '<name <set type rim', 'rim', 1, '<name <rim <set type'],
  ['out of them', '<name <set type rim', 'name', 2, '<set type name rim'],
  ['to the border, where it keeps its pin', '<name <set type rim', 'name', 1, '<set <name type rim'],
  ['to the end', 'name type', 'name', 1, 'type name'],
])('a column is moved %s', (_, before, column, place, expected) => {
  expect(written(moveLayoutColumn(layout(before), column, place))).toBe(expected);
});
