/*
 * Runs the time sheet operations against a fresh store, as a worker, as the person who approves
 * that worker's hours, and as others. openWeek sets up the people and a project and gives each
 * test its helpers; switching the signed-in person between calls is what puts the rights to the
 * test. The results are mostly read from the store directly, so they don't depend on who is signed
 * in.
 */
import { expect, test } from 'vitest';
import { openStore } from '../testing/ask.ts';

const day = '2026-05-06T08:00:00.000Z';
/**
 * The hour is padded to two digits, as an ISO date needs: until(9) ends in T09:00:00.000Z. The
 * date is that of day, which starts at 08:00.
 */
const until = (hour: number) => `2026-05-06T${`${hour}`.padStart(2, '0')}:00:00.000Z`;

/**
 * The worker is signed in when this returns, so a test begins with the worker's own rights.
 */
function openWeek() {
  const { store, add, signIn, ask } = openStore();
  const approver = add('Person', { name: 'Marta' });
  const worker = signIn('MECHANIC', { timeTrackerApprovalByPersonID: approver });
  const projectID = add('Project', { name: 'Workshop' });
  // Fields in more come last and win, which is how markAbsent clears the project and how the
  // approver books for the worker.
  const book = (tEnd: string, more: object = {}) =>
    ask('addTimeSheetEntry', { record: { tStart: day, tEnd, projectID, ...more } }, '{ recordId }');
  // An absence starts and ends at the same moment, so it has no hours.
  const markAbsent = (more: object = {}) => book(day, { projectID: null, absent: true, ...more });
  const entries = () => store.all('TimeSheetEntry').map(({ tEnd, absent }) => (absent ? 'absent' : tEnd));
  const asApprover = () => signIn('MECHANIC', {}, approver);
  const asWorker = () => signIn('MECHANIC', {}, worker);
  return { store, add, ask, signIn, book, markAbsent, entries, asApprover, asWorker, worker, approver };
}

test('a person has one entry for each project and day, and approved hours stay', async () => {
  const { ask, book, markAbsent, entries, asApprover, asWorker, worker } = openWeek();
  const { recordId } = await book(until(16));
  // The same id comes back because the second booking changed the first entry instead of adding
  // one.
  expect(await book(until(17))).toEqual({ recordId });
  expect(entries()).toEqual([until(17)]);

  asApprover();
  await ask('approveTimeSheetEntry', { _id: recordId }, '{ _id }');
  asWorker();
  await expect(book(until(10))).rejects.toThrow('approved');
  await expect(markAbsent()).rejects.toThrow('approved');
  expect(entries()).toEqual([until(17)]);

  // Approval binds the worker but not the approver, who can still change the hours and even
  // replace them by an absence.
  asApprover();
  await book(until(12), { personID: worker });
  expect(entries()).toEqual([until(12)]);
  await markAbsent({ personID: worker });
  expect(entries()).toEqual(['absent']);
});

test('the hours of a week are approved together, and those that were before keep their date', async () => {
  const { add, ask, book, store, asApprover, worker } = openWeek();
  await book(until(16));
  const approvedAt = '2026-05-07T10:00:00.000Z';
  // Written to the store directly, since an approval through the operation would get the current
  // time and not this fixed date.
  add('TimeSheetEntry', { personID: worker, projectID: 'other', tStart: day, tEnd: until(9), approvedAt });
  asApprover();
  const week = { tStartAfter: '2026-05-04T00:00:00.000Z', tStartBefore: '2026-05-10T23:59:59.999Z' };
  const dates = () => store.all('TimeSheetEntry').map((entry) => entry.approvedAt);
  await ask('approveTimeSheetEntries', week);
  // The open entry gets a new date, while the other must keep exactly the one it had.
  expect(dates()).toEqual([expect.any(String), approvedAt]);
  await ask('unapproveTimeSheetEntries', week);
  expect(dates()).toEqual([undefined, undefined]);
});

test('a day is either worked or absent', async () => {
  const { book, markAbsent, entries, ask } = openWeek();
  await book(until(16));
  const { recordId } = await markAbsent();
  expect(entries()).toEqual(['absent']);
  await expect(book(until(16))).rejects.toThrow('marked as absent');
  await ask('removeTimeSheetEntry', { _id: recordId }, '{ recordId }');
  await book(until(16));
  expect(entries()).toEqual([until(16)]);
});

test('hours are read by their person and those who look after them, who also keep the projects', async () => {
  const { add, ask, signIn, book, asApprover, worker } = openWeek();
  await book(until(16));
  const read = async (filter: object) =>
    (await ask('timeSheetEntries', { filter }, '{ items { personID } }')).items.length;
  // The person stands inside AND here, so this also covers the search for a personID in the nested
  // parts of a filter.
  const ofWorker = { AND: [{ personID: worker }, { _operators: { tStart: { gte: day } } }] };
  expect(await read(ofWorker)).toBe(1);
  asApprover();
  expect(await read(ofWorker)).toBe(1);
  signIn('MECHANIC');
  // A stranger gets an empty list and no error: the server falls back to the stranger's own hours,
  // of which none match the worker.
  expect(await read(ofWorker)).toBe(0);
  await expect(ask('addProject', { record: { name: 'a' } }, '{ recordId }')).rejects.toThrow('role');
  signIn('WORKSHOP_MANAGEMENT', { isTimeTrackerAdmin: true });
  expect(await read(ofWorker)).toBe(1);
  // Without a person they are the own ones, also for who may read all.
  expect(await read({ AND: [{}] })).toBe(0);
  const _id = add('Project', { name: 'b' });
  await ask('updateProject', { _id, record: { name: 'c' } }, '{ recordId }');
});
