import { useMemo, useState } from 'react';
import { useParams } from 'react-router';
import { fetcher } from '../api/fetcher.ts';
import { useAddIssueCommentMutation } from '../api/generated/operations/AddIssueComment.ts';
import { GetIssueByIdDocument, useGetIssueByIdQuery } from '../api/generated/operations/GetIssueById.ts';
import { UpdateIssueDocument } from '../api/generated/operations/UpdateIssue.ts';
import { inSteps, useWrite } from '../api/useWrite.ts';
import { RecordState } from '../records/RecordState.tsx';
import { useOpenRecord } from '../records/useOpenRecord.ts';
import { forgetUnsavedChanges } from '../ui/unsaved.ts';
import { useGoBack } from '../ui/useGoBack.ts';
import { PendingCommentQuestion } from './discussion/PendingCommentQuestion.tsx';
import { useCommentHandover } from './form/comment-handover.ts';
import { IssuePageFrame } from './form/IssuePageFrame.tsx';
import { changesLists, issueChanges, onTopOfOthers, valuesOf } from './form/issue-values.ts';
import { useIssueChoices } from './form/useIssueChoices.ts';
import { type Issue, type IssueValues, showIssues } from './issue.ts';
import { nextIssueNumber } from './nextIssueNumber.ts';

export function IssueEditPage() {
  const { id = '' } = useParams();
  const { data, isError } = useGetIssueByIdQuery({ id }, { select: (answer) => answer.issue });
  // Asked for together with the issue, or the form would wait for one after the other.
  useIssueChoices();
  const issue = useOpenRecord(id, data);
  if (!issue) return <RecordState data={issue} isError={isError} missing="This issue does not exist any more." />;
  return <EditedIssue issue={issue} />;
}

function EditedIssue({ issue }: { issue: Issue }) {
  const goBack = useGoBack();
  const handover = useCommentHandover();
  const [comment, setComment] = useState(handover.comment);
  const [isAsking, setAsking] = useState(!!handover.isAsked);
  const initialValues = useMemo(() => valuesOf(issue), [issue]);

  const update = useWrite({
    useMutation: inSteps(async (values: IssueValues) => {
      const number = values.number || (await nextIssueNumber(values));
      const record = issueChanges(issue, { ...values, number });
      if (!Object.keys(record).length) return;
      const { _id: id } = issue;
      const stored = changesLists(record) && (await fetcher(GetIssueByIdDocument, { id })()).issue;
      await fetcher(UpdateIssueDocument, { id, record: stored ? onTopOfOthers(record, issue, stored) : record })();
    }),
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
  const leave = () => {
    forgetUnsavedChanges();
    goBack();
  };
  return (
    <>
      <IssuePageFrame
        title={`Issue - ${issue.number ? `${issue.number} - ` : ''}${issue.description ?? ''}`}
        issue={issue}
        initialValues={initialValues}
        onSubmit={async (values) => {
          await update(values);
          if (comment.trim()) setAsking(true);
          else goBack();
        }}
        {...{ comment, setComment, addComment }}
      />
      {isAsking && (
        <PendingCommentQuestion
          text={comment}
          close={() => setAsking(false)}
          addComment={() => addComment(comment).then(leave)}
          discard={leave}
        />
      )}
    </>
  );
}
