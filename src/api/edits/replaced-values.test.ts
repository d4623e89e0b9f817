/*
 * Follows one typed value through ReplacedValues, from begin over three states of the record,
 * where only TypedElsewhere knows that it was sent.
 */
import { expect, test } from 'vitest';
import { type QueuedEdit, toStored } from './edit.ts';
import { ReplacedValues } from './replaced-values.ts';
import { TypedElsewhere } from './typed-elsewhere.ts';

test("a colleague's value is told that gave way to one typed here, though another window has sent that", () => {
  const elsewhere = new TypedElsewhere();
  const replaced = new ReplacedValues(elsewhere);
  const of = { server: 's', kind: 'UpdateRunsheetMutation', id: 'r' };
  const rest = { kept: [], around: [], typedAt: 1, known: ['Dry'], former: [], waiting: [] };
  const edit: QueuedEdit = { ...of, ...rest, person: 'ann', path: ['info'], value: 'Damp' };
  const hear = (updatedAt: string, info: string) => replaced.take(of, { _id: 'r', updatedAt, info }, () => true);

  replaced.begin(edit, { updatedAt: '1', info: 'Dry' });
  expect(hear('2', 'Wet')).toEqual([]);
  // Without a call of send the course counts 0 sent, so the one replacement that may be told comes
  // from this entry.
  elsewhere.take([toStored(edit)]);
  expect(hear('3', 'Damp')).toEqual([{ by: edit, value: 'Wet', isOwn: false }]);
  // Wet still stands before Damp in the states, but is in told by now.
  expect(hear('3', 'Damp')).toEqual([]);
});
