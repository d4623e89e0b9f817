import { expect, test } from 'vitest';
import type { QueuedEdit } from './edit.ts';
import type { Way } from './kinds.ts';
import { type Fields, pathOf, type Value } from './record-path.ts';
import { atLast, beforeSending, fateOf, type Situation, seenIn } from './verdict.ts';

const of = { server: 's', person: 'ann', kind: 'UpdateRunsheetMutation', id: 'r' };
/**
 * `fateOf` searches `former`, so the lists have to be there even when they are empty.
 */
const rest = { kept: [], around: [], typedAt: 0, known: [], former: [], waiting: [] };
const typed = (name: string, value: Value, more: Partial<QueuedEdit> = {}): QueuedEdit => ({
  ...{ ...of, path: pathOf(name), value },
  ...rest,
  ...more,
});
/**
 * Rows name only the members that matter. The others read as undefined, so `isOnce` and
 * `replacesNobody` count as false and `misses` is not called.
 */
const way = (more: Partial<Way> = {}) => more as Way;
const nowhere = { since: () => undefined, has: () => false, hasPassedOn: () => false };
/**
 * `beforeSending` asks only whether there is something later, so an empty object will do.
 */
const later = { ...nowhere, since: () => ({}) as never };

/** 20 was there when 25 was typed. */
const edit = typed('TAir', 25, { known: [20] });
/**
 * `seen` is missing here on purpose: with `once` and another value in the record, that alone
 * decides between a refusal and 'saved'.
 */
const sent = { ...edit, isSent: true };
const once = way({ isOnce: true });
/**
 * `known` holds the lap with 'Dry', as it was when the deletion was made. The record now says
 * 'Damp', so the deletion is not sent unasked.
 */
const deletion = { ...edit, path: ['laps', '$items', '_id=l'], value: null, known: [{ _id: 'l', lapComment: 'Dry' }] };
const written = { laps: [{ _id: 'l', lapComment: 'Damp' }] };

test.each<[string, QueuedEdit, Fields | undefined, Partial<Situation>, unknown]>([
  ['nobody has changed the value', edit, { TAir: 20 }, {}, 'send'],
  ['somebody has, but this one is newer', edit, { TAir: 30 }, { isFresh: true }, 'send'],
  ['somebody has', edit, { TAir: 30 }, {}, { refused: expect.stringContaining('has changed this value') }],
  [
    'somebody has, and it replaces nobody',
    edit,
    { TAir: 30 },
    { isFresh: true, way: way({ replacesNobody: true }) },
    { refused: expect.any(String) },
  ],
  ['the record is gone', edit, undefined, {}, { refused: expect.stringContaining('has deleted this record') }],
  ['the own window has typed 30 before', edit, { TAir: 30 }, { elsewhere: { ...nowhere, has: () => true } }, 'send'],
  [
    'an earlier run has passed 30 on',
    edit,
    { TAir: 30 },
    { elsewhere: { ...nowhere, hasPassedOn: () => true } },
    'send',
  ],
  ['the same person has typed since elsewhere', edit, { TAir: 20 }, { elsewhere: later }, 'yields'],
  ['it stands there', edit, { TAir: 25 }, {}, 'there'],
  ['it does without what follows', edit, { TAir: 25 }, { followers: [[['TTrack'], 30]] }, 'send'],
  ['it does without the rest of its choice', edit, { TAir: 25 }, { together: [typed('TTrack', 30)] }, 'send'],
  ['it does, but has to reach later runs, too', edit, { TAir: 25 }, { way: once }, 'send'],
  ['it was sent to later runs, and nobody knows', sent, { TAir: 20 }, { way: once }, { refused: expect.any(String) }],
  ['it was there, and was changed since', { ...sent, seen: 'replaced' }, { TAir: 30 }, { way: once }, 'saved'],
  ['it has no place', edit, { TAir: 20 }, { way: way({ misses: () => 'Gone' }) }, { refused: 'Gone' }],
  ['what it deletes was changed', deletion, written, {}, { refused: expect.stringContaining('has written in it') }],
])('before it is sent: %s', (_, edit, record, situation, verdict) => {
  // The row's situation comes last and replaces whole members, so a row that gives a `way` gives
  // all of it.
  const known = { way: way(), isFresh: false, followers: [], together: [], elsewhere: nowhere, ...situation };
  const found = beforeSending(edit, record, known);
  if (typeof verdict === 'string') expect(found).toBe(verdict);
  else expect(found).toMatchObject(verdict as object);
});

/** A list is sent whole. It was [1, 5, 3] when this entry had been saved. */
const entry = typed('h[1]', 5, { known: [2], heldIn: [1, 5, 3], isSaved: true, seen: 'there' });

// Two signs decide: is the known 2 back, and does putting 5 in again give [1, 5, 3], the list as
// it was saved? [1, 2, 4] has 2 back and becomes [1, 5, 4], so another entry changed too:
// 'undone'. [1, 2, 3] has 2 back but becomes [1, 5, 3]: 'unclear'.
test.each<[string, Value, string, string]>([
  ['stays', [1, 5, 4], 'there', 'settled'],
  ['gives way to the former one, with another entry', [1, 2, 4], 'undone', 'undone'],
  ['gives way to the former one alone', [1, 2, 3], 'unclear', 'unclear'],
  ['gives way to a new one alone', [1, 7, 3], 'replaced', 'unclear'],
  ['gives way to a new one, with another entry', [1, 7, 4], 'unclear', 'unclear'],
  ['goes with the whole list', null, 'replaced', 'unclear'],
])('a saved entry of a list %s', (_, h, seen, last) => {
  // `atLast` keeps only 'undone' from `fateOf`; its 'replaced' becomes 'unclear', since a push may
  // have been missed.
  expect([seenIn(entry, { h }, true), atLast(entry, { h }, way())]).toEqual([seen, last]);
});

test('any other value that has given way was replaced, and a state that may be older says nothing', () => {
  // 20 is a known value, but `TAir` is no list entry, so its return is no sign of an accident.
  expect(fateOf(edit, { TAir: 20 })).toBe('replaced');
  const unseen = { ...entry, seen: undefined };
  expect([true, false].map((isNewer) => seenIn(unseen, { h: [1, 2, 4] }, isNewer))).toEqual(['undone', undefined]);
  // Where the server finds an entry by its place, a request may have missed it.
  expect([{}, { misses: () => undefined }].map((one) => atLast(edit, { TAir: 20 }, way(one)))).toEqual([
    'settled',
    'undone',
  ]);
});
