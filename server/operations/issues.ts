/*
 * Answers requests about issues and about the comments on jobs and issues. Comments have no
 * collection of their own: each request on them reads the whole list from its subject, edits it
 * and writes it back through one shared function. Issue numbers are counted from the stored
 * issues, and a status that closes an issue is checked against the caller's role before anything
 * is written.
 */
import type { Context, Operations } from '../context.ts';
import { isOwn } from '../rights.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, newId, update } from '../write.ts';

/** Comments stand in the job or issue that they belong to. */
export const operations: Operations = {
  addIssue({ record }, context) {
    checkClosing(context, record);
    const number = record.number ?? nextNumber(context, record);
    return { recordId: create(context, 'IssueQuery', { ...record, number })._id };
  },

  updateIssue({ _id, record }, context) {
    const before = find(context, 'IssueQuery', _id);
    // Only a changed status is checked, so somebody without the role can still edit a closed issue
    // when the form sends its status along.
    if (record.userEnumIssueStatusID !== before.userEnumIssueStatusID) checkClosing(context, record);
    // Only an explicit null asks for a new number; a missing one leaves the old. The merged record
    // matters when the same update moves the issue to another season.
    const number = record.number === null && { number: nextNumber(context, { ...before, ...record }) };
    return { recordId: update(context, 'IssueQuery', _id, { ...record, ...number })._id };
  },

  generateIssueNumber: (place, context) => ({ number: nextNumber(context, place) }),

  addComment({ subjectID, text }, context) {
    const now = new Date().toISOString();
    const fileIDs = filesIn(text).filter((id) => context.store.get('File', id));
    const comment = { _id: newId(), authorID: context.claims?.sub, createdAt: now, files: fileIDs, text };
    return { comment: change(context, subjectID, (comments) => [...comments, comment]) && comment };
  },

  updateComment({ commentID, subjectID, text }, context) {
    const edit = (comment: Stored) => {
      // Its words stand under its author's name.
      if (comment.authorID !== context.claims?.sub) throw new Error('Only its author may change this comment');
      return { ...comment, text, updatedAt: new Date().toISOString() };
    };
    // An error thrown in the callback comes before the write, so the stored list stays as it was.
    const comments = change(context, subjectID, (comments) =>
      comments.map((comment) => (comment._id === commentID ? edit(comment) : comment)),
    );
    return { comment: comments.find(({ _id }) => _id === commentID) };
  },

  removeComment({ commentID, subjectID }, context) {
    change(context, subjectID, (comments) =>
      comments.filter(({ _id, authorID }) => {
        if (_id !== commentID) return true;
        if (isOwn(context, authorID)) return false;
        throw new Error('Only its author or an administrator may delete this comment');
      }),
    );
    return { comment: { _id: commentID } };
  },
};

/** The next number of the season, else of the series, else of all. */
function nextNumber({ store }: Context, { raceSeriesID, seasonID }: Fields): string {
  const isNear = (issue: Stored) =>
    seasonID ? issue.seasonID === seasonID : !raceSeriesID || issue.raceSeriesID === raceSeriesID;
  // Only digits at the end count: "A-12" gives 12, while "7b" or no number gives nothing.
  const numbers = store
    .all('IssueQuery')
    .filter(isNear)
    .flatMap(({ number }) => /\d+$/.exec(number ?? '')?.map(Number) ?? []);
  // The 0 makes the first number "1", since the maximum of an empty list is minus infinity.
  return String(Math.max(0, ...numbers) + 1);
}

function checkClosing({ store, claims }: Context, { userEnumIssueStatusID }: Fields) {
  const isClosed = store.get('AnyUserEnum', userEnumIssueStatusID ?? '')?.systemKey === 'CLOSED';
  if (isClosed && !['ADMIN', 'FAULT_ADMIN'].includes(claims?.role ?? '')) {
    throw new Error('Only an administrator or fault administrator may close an issue');
  }
}

/** The uploads whose addresses the text names. */
const filesIn = (text: string) => [...text.matchAll(/\/upload\/file\/download\/([\w-]+)/g)].map(([, id]) => id);

function change(context: Context, subjectID: string, edit: (comments: Stored[]) => Stored[]): Stored[] {
  const typeName = context.store.get('Job', subjectID) ? 'Job' : 'IssueQuery';
  // Empty entries are dropped here, and the write below makes that last.
  const comments = edit(find(context, typeName, subjectID).comments?.filter(Boolean) ?? []);
  update(context, typeName, subjectID, { comments });
  return comments;
}
