import { expect, test } from 'vitest';
import { openStore } from '../testing/ask.ts';

test('jobs, comments and hours', async () => {
  const { store, add, signIn, ask } = openStore();
  const me = signIn('CAR_ENGINEER');
  const runSheetID = add('RunSheet', {});
  const records = [
    { description: 'a', runSheetID, subTasks: [{ description: 'b' }] },
    { description: 'c', runSheetID },
  ];
  const [parent, single] = (await ask('addJobsMany', { records }, '{ recordIds }')).recordIds;
  const [subTask] = store.where('Job', 'parentID', parent);
  await ask('manageJobs', { jobIDs: [parent, subTask._id], action: 'CLOSE' }, '{ jobIDs }');
  const other = signIn('MECHANIC');
  await ask('manageJobs', { jobIDs: [parent], action: 'CLOSE' }, '{ jobIDs }');
  const job = await ask('job', { _id: parent }, '{ number oneWordStatus closedBy { _id } subTasks { oneWordStatus } }');
  expect(job).toEqual({
    number: 1,
    oneWordStatus: 'CLOSED',
    closedBy: { _id: me },
    subTasks: [{ oneWordStatus: 'CLOSED' }],
  });
  const act = (action: string) => ask('manageJobs', { jobIDs: [single], action }, '{ jobIDs }');
  for (const [action, oneWordStatus] of [
    ['ACKNOWLEDGE', 'ACKNOWLEDGED'],
    ['CANCEL', 'CANCELLED'],
    ['REINSTATE', 'OPEN'],
  ]) {
    await act(action);
    expect(await ask('job', { _id: single }, '{ oneWordStatus }')).toEqual({ oneWordStatus });
  }
  const fileID = add('File', { name: 'x.png', mimeType: 'image/png' });
  const text = `![](http://host/upload/file/download/${fileID}) ![](http://host/upload/file/download/unknown)`;
  const target = 'JOB';
  await ask('addComment', { target, subjectID: parent, text }, '{ comment { _id } }');
  const { comments } = await ask('job', { _id: parent }, '{ comments { author { _id } files { name } } }');
  expect(comments).toEqual([{ author: { _id: other }, files: [{ name: 'x.png' }] }]);
  await ask('removeManyJobs', { jobIDs: [parent, subTask._id] }, '{ deletedCount }');
  expect(store.all('Job').map(({ _id }) => _id)).toEqual([single]);
  expect(await ask('runSheet', { _id: runSheetID }, '{ jobIDs }')).toEqual({ jobIDs: [single] });

  // The form sends the list of jobs back as it read it, which must not hide the job that somebody has added since.
  const issueID = (await ask('addIssue', { record: { description: 'i' } }, '{ recordId }')).recordId;
  const addToIssue = (description: string) =>
    ask('addJob', { record: { description, parentID: issueID }, target: 'ISSUE' }, '{ record { _id } }');
  const subTaskIDs = [(await addToIssue('d')).record._id];
  await addToIssue('e');
  await ask('updateIssue', { _id: issueID, record: { subTaskIDs } }, '{ recordId }');
  const issue = await ask('issue', { _id: issueID }, '{ subTasks { description } }');
  expect(issue.subTasks).toEqual([{ description: 'd' }, { description: 'e' }]);
  const late = { description: 'f', parentID: parent };
  await expect(ask('addJob', { record: late, target: 'JOB_SUBTASK' }, '{ recordId }')).rejects.toThrow('not exist');

  const approver = add('Person', { name: 'boss' });
  const worker = signIn('MECHANIC', { timeTrackerApprovalByPersonID: approver });
  const tStart = '2026-05-01T00:00:00.000Z';
  const entry = await ask(
    'addTimeSheetEntry',
    { record: { tStart, tEnd: '2026-05-01T08:00:00.000Z' } },
    '{ recordId }',
  );
  await expect(ask('approveTimeSheetEntry', { _id: entry.recordId }, '{ _id }')).rejects.toThrow('Somebody else');
  signIn('MECHANIC', {}, approver);
  const window = { tStartAfter: tStart, tStartBefore: '2026-05-07T00:00:00.000Z' };
  await ask('approveTimeSheetEntries', window);
  signIn('MECHANIC', {}, worker);
  const edit = ask('updateTimeSheetEntry', { _id: entry.recordId, record: { absent: true } }, '{ recordId }');
  await expect(edit).rejects.toThrow('approved');
});
