/*
 * Checks how stored entries and values still being saved combine into what a cell shows, which
 * duplicates are to go, and which request an edit turns into. `entry` builds what the server has
 * stored, `typed` what is on its way, and `sheetOf` lays the second over the first. Only the last
 * test touches the mutation, and it looks at the request without sending it.
 */
import { expect, test } from 'vitest';
import type { Edit } from '../../api/edits/edit.ts';
import { HOURS_END, kinds } from '../../api/edits/kinds.ts';
import { duplicatesOf } from './DuplicatesButton.tsx';
import { endOf } from './hours.ts';
import { cellID, cellOf, type HoursEntry, hoursAt, sheetOf } from './sheet.ts';

const [monday, tuesday] = ['2026-12-14T08:00:00.000Z', '2026-12-15T08:00:00.000Z'];
/**
 * `hours` sets the end, counted from `tStart`. A project of null makes the entry an absence for
 * `sheetOf`.
 */
const entry = (_id: string, projectID: string | null, tStart: string, hours: number, more = {}): HoursEntry => ({
  _id,
  projectID,
  tStart,
  tEnd: endOf(tStart, hours),
  ...more,
});
/**
 * The id has to be a `cellID`, because `sheetOf` splits it at the spaces into person, project and
 * day.
 */
const typed = (personID: string, day: string, hours: number, refusal?: string) => ({
  kind: 'UpdateTimeSheetEntryMutation',
  id: cellID(personID, 'a', day),
  name: HOURS_END.join('.'),
  value: endOf(day, hours),
  refusal,
});

test('a sheet shows what is stored, with what is on its way over it', () => {
  const entries = [entry('1', 'a', monday, 8), entry('2', 'gone', monday, 1), entry('3', null, tuesday, 0)];
  const hours = (...open: ReturnType<typeof typed>[]) => hoursAt(sheetOf('me', entries, open), 'a', monday);
  expect(hours()).toBe(8);
  expect(hours(typed('me', monday, 2))).toBe(2);
  // Neither value may cover the stored 8: the first was refused, the second belongs to another
  // person.
  expect(hours(typed('me', monday, 2, 'These hours are approved'), typed('you', monday, 3))).toBe(8);

  const sheet = sheetOf('me', entries, [typed('me', tuesday, 5)]);
  // 8 hours of project "a" and 1 of "gone": the sum takes in projects regardless of any list of
  // them.
  expect(sheet.workedOn(monday)).toBe(9);
  // The absence has taken the hours along that were typed just before.
  expect([sheet.absenceOn(tuesday)?._id, sheet.workedOn(tuesday)]).toEqual(['3', 0]);
  // The very same object, not a copy, as cells rely on its identity to know that nothing has
  // changed.
  expect(cellOf(sheet, 'a', monday)).toBe(entries[0]);
});

test('of duplicates an approved one stays, else the one that shows', () => {
  const first = entry('1', 'a', monday, 8);
  const second = entry('2', 'a', monday, 7);
  const approved = entry('3', 'a', monday, 6, { approvedAt: tuesday });
  expect(hoursAt(sheetOf('me', [first, second], []), 'a', monday)).toBe(8);
  // Without an approval the first stays, which is the one whose 8 hours the cell shows.
  expect(duplicatesOf([first, second])).toEqual([second]);
  expect(duplicatesOf([first, second, approved])).toEqual([first, second]);
});

test('only the first hours of a day and project make an entry', () => {
  const edit = { ...typed('me', monday, 8), path: HOURS_END, server: '', person: '' } satisfies Edit;
  const { document, variables } = kinds.UpdateTimeSheetEntryMutation.wayOf();
  // `document` may be a function of what was stored before, so both the name of the mutation and
  // its variables are taken for a given `before`.
  const request = (before: object) => [
    /mutation (\w+)/.exec(typeof document === 'function' ? document(before, [edit]) : document)?.[1],
    variables([edit], {}, before),
  ];
  // With nothing stored, the record needs person, project and start, which come out of the edit's
  // id. With an entry there, its id, the new end and a cleared absence are enough.
  expect(request({ items: [] })).toEqual([
    'AddTimeSheetEntry',
    { record: { personID: 'me', projectID: 'a', tStart: monday, tEnd: edit.value } },
  ]);
  expect(request({ items: [{ _id: '1' }] })).toEqual([
    'UpdateTimeSheetEntry',
    { id: '1', record: { tEnd: edit.value, absent: false } },
  ]);
});
