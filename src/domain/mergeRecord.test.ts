/*
 * Runs `mergeRecord` on small records that two people have changed. Rows of the first table must
 * merge without a question, while rows of the second must raise a conflict and keep the edited
 * version whole. Two single tests follow, for a list with only some entries in dispute and for the
 * fields that a save sends. Disputes are merged again from the `known` of the first result,
 * because a form goes on from there.
 */
import { expect, test } from 'vitest';
import { type MergeRules, mergeRecord } from './mergeRecord.ts';

/**
 * `gain` has a default so that one side can change the title and the other the gain, which makes a
 * single entry merge field by field.
 */
const row = (_id: string, title: string, gain = 1) => ({ _id, title, gain });
/**
 * There is no id here, so an entry is matched by its content, and a changed one looks like one
 * that is gone plus a new one.
 */
const task = (description: string, people: string[] = []) => ({ description, people });
const list = (...entries: unknown[]) => ({ list: entries });

/** What two people make of a record, and what is stored when the second one saves. */
const merges: [what: string, opened: object, stored: object, edited: object, merged: object, rules?: MergeRules][] = [
  ['different fields', { a: 1, b: 1 }, { a: 2, b: 1 }, { a: 1, b: 3 }, { a: 2, b: 3 }],
  ['the same entry', { a: 1 }, { a: 2 }, { a: 2 }, { a: 2 }],
  ['a field that the form lacks', { a: 1, b: 1 }, { a: 1, b: 2 }, { a: 3 }, { a: 3, b: 2 }],
  ['an empty text', { a: null, b: 1 }, { a: 'x', b: 1 }, { a: '', b: 2 }, { a: 'x', b: 2 }],
  [
    'two keys of a map, and one that both have emptied',
    { fuel: { PUSH: 1, COOL: 1, IN: 1 }, new: null },
    { fuel: { PUSH: 3, COOL: 1, IN: null }, new: { a: 1 } },
    { fuel: { PUSH: 1, COOL: null, IN: null }, new: { b: 2 } },
    { fuel: { PUSH: 3, COOL: null, IN: null }, new: { a: 1, b: 2 } },
  ],
  [
    'ids: taken out and added by both',
    list('a', 'b', 'c'),
    list('b', 'c', 'e'),
    list('a', 'c', 'd'),
    list('c', 'd', 'e'),
  ],
  [
    'an order and an addition',
    list('a', 'b', 'c'),
    list('a', 'b', 'c', 'd'),
    list('c', 'a', 'b'),
    list('c', 'd', 'a', 'b'),
  ],
  [
    'entries by their ids, whatever their places',
    list(row('1', 'A'), row('2', 'B'), row('3', 'C')),
    list(row('0', 'new'), row('1', 'A', 5), row('2', 'B')),
    list(row('2', 'B!'), row('1', 'A!'), row('3', 'C')),
    list(row('0', 'new'), row('2', 'B!'), row('1', 'A!', 5)),
  ],
  [
    'entries that got new ids when the other one saved',
    list(row('1', 'A'), row('2', 'B')),
    list(row('8', 'A'), row('9', 'B!')),
    list(row('1', 'A!'), row('2', 'B'), { title: 'C' }),
    list(row('1', 'A!'), { title: 'C' }, row('9', 'B!')),
  ],
  [
    'entries known by another field',
    list({ teamID: 'a', rank: 1, points: 1 }, { teamID: 'b', rank: 2, points: 1 }),
    list({ teamID: 'b', rank: 2, points: 5 }, { teamID: 'a', rank: 1, points: 1 }),
    list({ teamID: 'a', rank: 1, points: 1 }, { teamID: 'b', rank: 3, points: 1 }),
    list({ teamID: 'b', rank: 3, points: 5 }, { teamID: 'a', rank: 1, points: 1 }),
    { idFields: ['teamID'] },
  ],
  [
    'entries without ids: one changed, one added',
    list(task('fuel'), task('brakes')),
    list(task('fuel'), task('brakes'), task('wings')),
    list(task('fuel'), task('brakes', ['ann'])),
    list(task('fuel'), task('brakes', ['ann']), task('wings')),
  ],
  ['measured values at their places', list(1, 2, 3), list(1, 2, 4), list(5, 2, 3), list(5, 2, 4)],
  [
    'fields that go together, changed by one person',
    { event: 'a', session: 'a1', text: 'x' },
    { event: 'b', session: null, text: 'x' },
    { event: 'a', session: 'a1', text: 'y' },
    { event: 'b', session: null, text: 'y' },
    { together: [['event', 'session']] },
  ],
];

// Lists are compared with their order. In 'an order and an addition' the edited c, a, b leads
// because this person moved entries; the stored d follows c in its own list, so it is put behind
// c, which gives c, d, a, b.
test.each(merges)('two people change %s, and both changes stay', (_, opened, stored, edited, merged, rules) => {
  const { record, conflicts } = mergeRecord({ opened, stored, edited }, rules);
  expect(record).toEqual(merged);
  expect(conflicts).toEqual([]);
});

/**
 * Rows have no expected record, since it is `edited` itself. In 'a list of values by adding one'
 * the lengths differ and plain numbers have no ids, so nothing can be matched and the edited 0, 2
 * stands.
 */
const conflicts: [what: string, opened: object, stored: object, edited: object, rules?: MergeRules][] = [
  ['the same value', { a: 1 }, { a: 2 }, { a: 3 }],
  ['the same key of a map', { a: { PUSH: 1 } }, { a: { PUSH: 2 } }, { a: { PUSH: null } }],
  ['an entry that the other has taken out', list(row('1', 'A')), list(), list(row('1', 'B'))],
  ['a list without the entry that the other has changed', list(row('1', 'A')), list(row('1', 'B')), list()],
  ['a list in another order', list('a', 'b', 'c'), list('b', 'a', 'c'), list('a', 'c', 'b')],
  [
    'an entry without an id',
    list(task('a'), task('b')),
    list(task('a'), task('b2'), task('c')),
    list(task('a'), task('b3')),
  ],
  ['the same place of a list', list(1, 2), list(1, 3), list(1, 4)],
  ['a list of values by adding one', list(1, 2), list(1, 2, 3), list(0, 2)],
  [
    'a field that goes with one of the other',
    { event: 'a', session: 'a1' },
    { event: 'b', session: null },
    { event: 'a', session: 'a2' },
    { together: [['event', 'session']] },
  ],
];

test.each(conflicts)('whoever changes %s is asked, and gets it as edited', (_, opened, stored, edited, rules) => {
  const merged = mergeRecord({ opened, stored, edited }, rules);
  expect(merged.record).toEqual(edited);
  expect(merged.conflicts).not.toEqual([]);
  // Also when the form has taken in the rest of the other's record meanwhile.
  const later = mergeRecord({ opened: merged.known, stored, edited: merged.record }, rules);
  // This holds because `known` keeps the opened value of a disputed field. For 1, 2 and 3 in the
  // first row it stays 1; if it were the stored 2, the second merge would see no change by the
  // other person and let 3 through unasked.
  expect(later.conflicts).toEqual(merged.conflicts);
});

test('a dispute over one entry of a list takes nothing back in the others', () => {
  const opened = list(row('1', 'A'), row('2', 'B'), row('3', 'C'));
  const stored = list(row('2', 'B!'), row('3', 'C!'), row('4', 'D'));
  const edited = list(row('1', 'A', 5), row('2', 'B'));
  const { conflicts, known, record } = mergeRecord({ opened, stored, edited });
  // Entry 1 was taken out there but changed here, so it stays; entry 3 was changed there but taken
  // out here, so it goes. Both are disputes, yet B! and the new entry 4 still come through from
  // the stored list.
  expect([conflicts, record]).toEqual([['list'], list(row('1', 'A', 5), row('2', 'B!'), row('4', 'D'))]);
  const later = mergeRecord({ opened: known, stored, edited: record });
  // Merging the result again has to give the same record and the same question, or each refresh of
  // the form would alter the list further.
  expect([later.conflicts, later.record]).toEqual([['list'], record]);
});

test('a save sends the fields that were changed here, and not what somebody else has done already', () => {
  const opened = { _id: '1', a: 1, b: null, c: { x: 1 }, d: 1 };
  const edited = { a: 2, b: '', c: { x: 1, y: null }, d: 3 };
  // Without `stored`, the opened record stands in for it. An empty text counts as the same as
  // null, and a `y` of null as the same as no `y`, so `b` and `c` aren't sent.
  expect(mergeRecord<object>({ opened, edited }).changes).toEqual({ a: 2, d: 3 });
  // The server already has 2 for `a`, so only `d` is left to send.
  expect(mergeRecord<object>({ opened, stored: { ...opened, a: 2 }, edited }).changes).toEqual({ d: 3 });
});
