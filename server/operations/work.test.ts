/*
 * Sends requests about jobs, issues, comments, hours and template lists to a store that each test
 * opens for itself, then compares the answers, the refusals and what is left in the store. Records
 * are put there with add as a starting point, signIn decides who asks from then on, and ask sends
 * the request. Steps within a test build on each other: records, closed states and the signed-in
 * person carry over, so moving one changes what the later ones see. A text given to toThrow has to
 * match only a part of the message.
 */
import { expect, test } from 'vitest';
import { openStore } from '../testing/ask.ts';

test('jobs, comments and hours', async () => {
  const { store, add, signIn, ask } = openStore();
  // The id of the new person comes back, and requests are theirs until the next signIn. It is kept
  // to tell further down who closed the job first.
  const me = signIn('CAR_ENGINEER');
  const runSheetID = add('RunSheet', {});
  const records = [
    { description: 'a', runSheetID, subTasks: [{ description: 'b' }] },
    { description: 'c', runSheetID },
  ];
  const [parent, single] = (await ask('addJobsMany', { records }, '{ recordIds }')).recordIds;
  // A subtask is a job of its own that names its parent, so "b" can be looked up by parentID.
  const [subTask] = store.where('Job', 'parentID', parent);
  await ask('manageJobs', { jobIDs: [parent, subTask._id], action: 'CLOSE' }, '{ jobIDs }');
  const other = signIn('MECHANIC');
  // The second person closes a job that is closed already. That must succeed without changing who
  // closed it: closedBy below is still the first person.
  await ask('manageJobs', { jobIDs: [parent], action: 'CLOSE' }, '{ jobIDs }');
  const job = await ask('job', { _id: parent }, '{ number oneWordStatus closedBy { _id } subTasks { oneWordStatus } }');
  // The number was never sent: the first job of this store gets 1 by itself.
  expect(job).toEqual({
    number: 1,
    oneWordStatus: 'CLOSED',
    closedBy: { _id: me },
    subTasks: [{ oneWordStatus: 'CLOSED' }],
  });
  const act = (action: string) => ask('manageJobs', { jobIDs: [single], action }, '{ jobIDs }');
  // The three actions run on one job, each on the state that the last one left: open,
  // acknowledged, cancelled, open. REINSTATE leads back to OPEN and not to the ACKNOWLEDGED from
  // before the cancelling, so the order of the rows matters.
  for (const [action, oneWordStatus] of [
    ['ACKNOWLEDGE', 'ACKNOWLEDGED'],
    ['CANCEL', 'CANCELLED'],
    ['REINSTATE', 'OPEN'],
  ]) {
    await act(action);
    expect(await ask('job', { _id: single }, '{ oneWordStatus }')).toEqual({ oneWordStatus });
  }
  const fileID = add('File', { name: 'x.png', mimeType: 'image/png' });
  // The files of a comment are found through the links in its text. The first link names the
  // stored file, the second an id that no record has. Only "x.png" comes back below, so an unknown
  // id is passed over instead of failing the request.
  const text = `![](http://host/upload/file/download/${fileID}) ![](http://host/upload/file/download/unknown)`;
  const target = 'JOB';
  await ask('addComment', { target, subjectID: parent, text }, '{ comment { _id } }');
  const { comments } = await ask('job', { _id: parent }, '{ comments { author { _id } files { name } } }');
  // The request names no author: it is whoever is signed in, here still the second person.
  expect(comments).toEqual([{ author: { _id: other }, files: [{ name: 'x.png' }] }]);
  // Both the job and its subtask are named, although the subtask belongs to its parent and would
  // go along anyway. Naming both must not fail, and the job "c" stays.
  await ask('removeManyJobs', { jobIDs: [parent, subTask._id] }, '{ deletedCount }');
  expect(store.all('Job').map(({ _id }) => _id)).toEqual([single]);
  expect(await ask('runSheet', { _id: runSheetID }, '{ jobIDs }')).toEqual({ jobIDs: [single] });

  // The form sends the list of jobs back as it read it, which must not hide the job that somebody has added since.
  const issueID = (await ask('addIssue', { record: { description: 'i' } }, '{ recordId }')).recordId;
  const addToIssue = (description: string) =>
    ask('addJob', { record: { description, parentID: issueID }, target: 'ISSUE' }, '{ record { _id } }');
  // Read before "e" is added: the list sent below holds one id, while the issue has two jobs by
  // then.
  const subTaskIDs = [(await addToIssue('d')).record._id];
  await addToIssue('e');
  await ask('updateIssue', { _id: issueID, record: { subTaskIDs } }, '{ recordId }');
  const issue = await ask('issue', { _id: issueID }, '{ subTasks { description } }');
  expect(issue.subTasks).toEqual([{ description: 'd' }, { description: 'e' }]);
  // The parent was removed above, so no subtask can be hung under it. The request is refused
  // rather than stored with an id that leads nowhere.
  const late = { description: 'f', parentID: parent };
  await expect(ask('addJob', { record: late, target: 'JOB_SUBTASK' }, '{ recordId }')).rejects.toThrow('not exist');

  // Some of many may be gone by then.
  await ask('manageJobs', { jobIDs: [parent, single], action: 'CLOSE' }, '{ jobIDs }');
  // The job was reinstated above, so closedAt can only come from this last request: the missing id
  // beside it did not stop it.
  expect(store.get('Job', single)?.closedAt).toBeTruthy();
  // With none of the ids left there is nothing to close, and the request fails instead of
  // reporting success.
  await expect(ask('manageJobs', { jobIDs: [parent], action: 'CLOSE' }, '{ jobIDs }')).rejects.toThrow('not exist');
  // Whoever closed it has left the team: the next one takes over, so that it can be reopened.
  store.transaction(() => store.remove('Person', other));
  const closer = signIn('MECHANIC');
  // Closing a closed job kept the first closer at the start of this test. Here that person's
  // record is gone, so the same action writes the new one.
  await ask('manageJobs', { jobIDs: [single], action: 'CLOSE' }, '{ jobIDs }');
  expect(await ask('job', { _id: single }, '{ closedBy { _id } }')).toEqual({ closedBy: { _id: closer } });
  signIn('ADMIN');
  // The remaining job goes with the run sheet that it names in runSheetID, which is listed among
  // the belongings of RunSheet.
  await ask('removeRunSheet', { _id: runSheetID }, '{ recordId }');
  expect(store.get('Job', single)).toBeUndefined();

  const approver = add('Person', { name: 'boss' });
  const worker = signIn('MECHANIC', { timeTrackerApprovalByPersonID: approver });
  const tStart = '2026-05-01T00:00:00.000Z';
  const entry = await ask(
    'addTimeSheetEntry',
    { record: { tStart, tEnd: '2026-05-01T08:00:00.000Z' } },
    '{ recordId }',
  );
  // The worker is still signed in and tries to approve their own entry, although their record
  // names somebody else for that.
  await expect(ask('approveTimeSheetEntry', { _id: entry.recordId }, '{ _id }')).rejects.toThrow('Somebody else');
  // The third argument signs in a person who exists already, here the one named as approver.
  signIn('MECHANIC', {}, approver);
  // The window begins at the very moment the entry starts, so the lower bound must be inclusive.
  // With a strict comparison the entry would stay unapproved, and the edit below would go through.
  const window = { tStartAfter: tStart, tStartBefore: '2026-05-07T00:00:00.000Z' };
  await ask('approveTimeSheetEntries', window);
  // Back to the owner of the entry, so that the refusal comes from the approval and not from
  // editing somebody else's hours.
  signIn('MECHANIC', {}, worker);
  const edit = ask('updateTimeSheetEntry', { _id: entry.recordId, record: { absent: true } }, '{ recordId }');
  await expect(edit).rejects.toThrow('approved');
});

test('an issue is as closed as its status, and a job list has a title of its own', async () => {
  const { add, ask } = openStore();
  const [open, closed] = ['OPEN', 'CLOSED'].map((systemKey) =>
    add('AnyUserEnum', { type: 'USER_ENUM_ISSUE_STATUS', systemKey }),
  );
  const resolved = { closedAt: '2026-05-01T00:00:00.000Z' };
  // The status decides where there is one: the second row has an open status and a closedAt, and
  // is still OPEN. In the third row closedAt counts, because no status is given.
  for (const [fields, oneWordStatus] of [
    [{ userEnumIssueStatusID: closed }, 'CLOSED'],
    [{ userEnumIssueStatusID: open, ...resolved }, 'OPEN'],
    [resolved, 'CLOSED'],
  ] as const)
    expect(await ask('issue', { _id: add('IssueQuery', fields) }, '{ oneWordStatus }')).toEqual({ oneWordStatus });

  const { recordId } = await ask('addTemplateJobList', { record: { title: 'Start' } }, '{ recordId }');
  // Keeping its own title is no clash, so the list must not be compared with itself.
  await ask('updateTemplateJobList', { _id: recordId, record: { title: 'Start' } }, '{ recordId }');
  // The space at the end doesn't make another title: "Start " is taken for "Start" and refused.
  const second = ask('addTemplateJobList', { record: { title: 'Start ' } }, '{ recordId }');
  await expect(second).rejects.toThrow('already a job list template "Start"');
});

test('a filter finds what has a parent, and reads times on the clock of this machine', async () => {
  const { add, ask } = openStore();
  const parentID = add('Job', { description: 'a', updatedAt: '2026-05-01T10:00:00.000Z' });
  add('Job', { description: 'b', parentID });
  const found = async (filter: object) => (await ask('jobs', { filter }, '{ items { description } }')).items;
  // Job "a" was stored without a parentID. A missing field must count as null here, or "a" would
  // be found as well.
  expect(await found({ _operators: { parentID: { ne: null } } })).toEqual([{ description: 'b' }]);
  // The null in the list matches "a", which has no parent, and the id matches "b", which makes
  // two.
  expect(await found({ _operators: { parentID: { in: [parentID, null] } } })).toHaveLength(2);
  const zone = process.env.TZ;
  // A fixed zone keeps the result from depending on the machine. New York is four hours behind UTC
  // in May, so 10:00 there is the 14:00 UTC at which job "c" was created.
  process.env.TZ = 'America/New_York';
  const createdAt = new Date('2026-05-01T14:00:00.000Z').toISOString();
  add('Job', { description: 'c', createdAt });
  // The text has no offset, so it stands for local time. Read as UTC it would be four hours too
  // early, and "c" would not be found.
  expect(await found({ createdAt: '2026-05-01T10:00:00' })).toEqual([{ description: 'c' }]);
  process.env.TZ = zone;
});

test('an issue without a number gets the next one as it is stored', async () => {
  const { store, add, ask } = openStore();
  const seasonID = add('Season', {});
  const keep = async (record: object) => {
    const { recordId } = await ask('addIssue', { record: { description: 'i', seasonID, ...record } }, '{ recordId }');
    return recordId;
  };
  const numberOf = (id: string) => store.get('IssueQuery', id)?.number;
  // Added one after another, since a number depends on those before it: "B-7" counts as 7, so the
  // missing number becomes 8 and the null one 9.
  const ids = [await keep({ number: 'B-7' }), await keep({}), await keep({ number: null }), await keep({ number: '' })];
  // An imported issue keeps its empty number.
  expect(ids.map(numberOf)).toEqual(['B-7', '8', '9', '']);
  // Null asks for a new number on an update, too: 9 is the highest so far, so this issue gets 10.
  // The next update doesn't mention the number and leaves the 8 alone.
  await ask('updateIssue', { _id: ids[0], record: { number: null } }, '{ recordId }');
  await ask('updateIssue', { _id: ids[1], record: { area: 'Rear' } }, '{ recordId }');
  expect(ids.slice(0, 2).map(numberOf)).toEqual(['10', '8']);
});

// Comments are kept inside the record that they are about, so the same rules are tried on both
// kinds. The first column is the target that the request names, the second the collection that the
// test reads.
test.each([
  ['ISSUE', 'IssueQuery'],
  ['JOB', 'Job'],
])('only the author changes a comment (%s), and administrators may delete it, too', async (target, type) => {
  const { store, add, signIn, ask } = openStore();
  const subjectID = add(type, { description: 'a' });
  const said = { target, subjectID };
  const author = signIn('MECHANIC');
  const { comment: first } = await ask('addComment', { ...said, text: 'Seen' }, '{ comment { _id } }');
  const { comment: second } = await ask('addComment', { ...said, text: 'Twice' }, '{ comment { _id } }');
  // Functions rather than promises, since the same requests are sent again as different people.
  const edit = () => ask('updateComment', { ...said, commentID: first._id, text: 'Not seen' }, '{ comment { _id } }');
  const remove = ({ _id }: { _id: string }) => ask('removeComment', { ...said, commentID: _id }, '{ comment { _id } }');
  // Reads the record itself, so that the checks see what was stored and not just what was
  // answered.
  const texts = () => store.get(type, subjectID)?.comments.map(({ text }: { text: string }) => text);

  signIn('CHIEF_ENGINEER');
  await expect(edit()).rejects.toThrow('Only its author may change');
  await expect(remove(first)).rejects.toThrow('Only its author or an administrator');
  signIn('ADMIN');
  await expect(edit()).rejects.toThrow('Only its author may change');
  // The role that was just refused the edit may delete. The first comment is left for its author
  // to edit and remove.
  await remove(second);
  expect(texts()).toEqual(['Seen']);
  signIn('MECHANIC', {}, author);
  await edit();
  expect(texts()).toEqual(['Not seen']);
  await remove(first);
  expect(texts()).toEqual([]);
});
