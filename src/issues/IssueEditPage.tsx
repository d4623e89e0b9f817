/*
 * Loads one issue and lets it be edited, with changes merged into what is stored by then.
 * IssueEditPage waits for the record and shows its state until there is one; EditedIssue then
 * holds the form, the comment draft and the writes. Form values and comments are stored
 * separately, so after a save a comment still in the draft opens a question instead of leaving the
 * page. Both answers to that question, once carried out, end in the same leave step.
 */
import { useMemo, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { UseFormReturn } from 'react-hook-form';
import { useParams } from 'react-router';
import { fetcher } from '../api/fetcher.ts';
import { useAddIssueCommentMutation } from '../api/generated/operations/AddIssueComment.ts';
import { GetIssueByIdDocument, useGetIssueByIdQuery } from '../api/generated/operations/GetIssueById.ts';
import { UpdateIssueDocument } from '../api/generated/operations/UpdateIssue.ts';
import { inSteps, useWrite } from '../api/useWrite.ts';
import { whileInSight } from '../api/whileInSight.ts';
import { RecordState } from '../records/RecordState.tsx';
import { useMergedWrite } from '../records/useMergedWrite.ts';
import { useOpenRecord } from '../records/useOpenRecord.ts';
import { losesUnsavedChanges } from '../ui/unsaved.ts';
import { useGoBack } from '../ui/useGoBack.ts';
import { isWritten, useCommentDraft } from './discussion/comment-draft.ts';
import { PendingCommentQuestion } from './discussion/PendingCommentQuestion.tsx';
import { useCommentHandover, useTypedMeanwhile } from './form/comment-handover.ts';
import { IssuePageFrame } from './form/IssuePageFrame.tsx';
import { issueRecord, issueRules, renewedValues, valuesOf } from './form/issue-values.ts';
import { useIssueChoices } from './form/useIssueChoices.ts';
import { type Issue, type IssueValues, showIssues } from './issue.ts';
import { numberOf } from './numberOf.ts';

export function IssueEditPage() {
  const { id = '' } = useParams();
  const { data, isError } = useGetIssueByIdQuery({ id }, { select: (answer) => answer.issue, ...whileInSight });
  // Asked for together with the issue, or the form would wait for one after the other.
  useIssueChoices();
  const issue = useOpenRecord(id, data);
  if (!issue) return <RecordState data={issue} isError={isError} missing="This issue does not exist any more." />;
  return <EditedIssue issue={issue} />;
}

function EditedIssue({ issue }: { issue: Issue }) {
  const goBack = useGoBack();
  // What the create page has passed on, if it led here: its comment becomes the first content of
  // the draft, and isAsked opens the question right away.
  const handover = useCommentHandover();
  const draft = useCommentDraft(handover.comment);
  const [isAsking, setAsking] = useState(!!handover.isAsked);
  const [discussionKey, setDiscussionKey] = useState(0);
  // Kept until the issue itself changes, so a redraw for another reason does not hand the form a
  // new object of start values.
  const initialValues = useMemo(() => valuesOf(issue), [issue]);
  const form = useRef<UseFormReturn<IssueValues>>(null);
  useTypedMeanwhile(issue._id, form);

  const { save, question } = useMergedWrite({
    ...issueRules,
    // Asks the server directly and not the query cache, so the merge compares with what is stored
    // now. An issue that is gone gives its empty answer back instead of values.
    read: async () => {
      const { issue: stored } = await fetcher(GetIssueByIdDocument, { id: issue._id })();
      return stored && valuesOf(stored);
    },
    useMutation: inSteps(async ({ changes, whole }: { changes: Partial<IssueValues>; whole: IssueValues }) => {
      // Sends the changed fields only, and a new number if the whole form has none. If just the
      // description changed and the number is empty, the record holds the description and the new
      // number. The number is spread last, so it also replaces one that was emptied in the
      // changes.
      const record = { ...issueRecord(changes), ...(!whole.number && { number: await numberOf(whole) }) };
      await fetcher(UpdateIssueDocument, { id: issue._id, record })();
    }),
    besides: renewedValues,
    variables: (changes, whole) => ({ changes, whole }),
    done: 'Issue updated',
    failed: (reason) => reason || 'Unable to update the issue',
    refresh: showIssues,
  });
  const say = useWrite({
    useMutation: useAddIssueCommentMutation,
    failed: 'Unable to add the comment',
    refresh: [['GetIssueByID', { id: issue._id }]],
  });
  const addComment = (text: string) => say({ target: 'ISSUE', subjectID: issue._id, text });
  /** The comment is stored or given up. Whoever has typed something else meanwhile stays with it. */
  const leave = () => {
    // React would otherwise apply these updates after this function, and the check below could
    // still count the comment just dealt with as unsaved and keep the person here.
    flushSync(() => {
      setAsking(false);
      draft.setState('');
      setDiscussionKey((key) => key + 1);
    });
    if (!losesUnsavedChanges()) goBack();
  };
  return (
    <>
      <IssuePageFrame
        title={`Issue - ${issue.number ? `${issue.number} - ` : ''}${issue.description ?? ''}`}
        issue={issue}
        initialValues={initialValues}
        onSubmit={(values, _form, opened) => save(opened, values)}
        onSaved={() => (isWritten(draft.getState()) ? setAsking(true) : goBack())}
        form={form}
        draft={draft}
        discussionKey={discussionKey}
        addComment={(text) => {
          // Whoever adds it needs no question any more.
          setAsking(false);
          // The promise is returned so that the caller can tell when the comment is stored or has
          // failed.
          return addComment(text);
        }}
      />
      {question}
      {isAsking && (
        <PendingCommentQuestion
          draft={draft}
          close={() => setAsking(false)}
          addComment={() => addComment(draft.getState()).then(leave)}
          discard={leave}
        />
      )}
    </>
  );
}
