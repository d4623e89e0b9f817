import { omit } from 'es-toolkit';
import { useMemo, useRef, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { AddIssueDocument } from '../api/generated/operations/AddIssue.ts';
import { useAddIssueCommentMutation } from '../api/generated/operations/AddIssueComment.ts';
import { sendChange } from '../api/sendChange.ts';
import { inSteps, useWrite } from '../api/useWrite.ts';
import { issueManagerPaths } from '../frame/base/paths.ts';
import { leaveSafely } from '../frame/leaveSafely.ts';
import { useSelection } from '../frame/SelectionContext.tsx';
import { Button } from '../ui/Button.tsx';
import { Copy, RotateCcw } from '../ui/icons.ts';
import { forgetUnsavedChanges } from '../ui/unsaved.ts';
import { useGoBack } from '../ui/useGoBack.ts';
import { isWritten, useCommentDraft } from './discussion/comment-draft.ts';
import type { CommentHandover } from './form/comment-handover.ts';
import { IssuePageFrame } from './form/IssuePageFrame.tsx';
import { emptyIssue, newIssueRecord } from './form/issue-values.ts';
import { type IssueValues, showIssues } from './issue.ts';
import { numberOf } from './numberOf.ts';
import { useIssueStatuses } from './useIssueStatuses.ts';
import { useLastIssueDropdownValues } from './useLastIssueDropdownValues.ts';

/** What a run sheet says when it leads here: at least the run and its setup. */
type FromRunSheet = IssueValues & { fromRunSheetIssueList?: boolean };

export function IssueCreatePage() {
  const { state } = useLocation();
  const { selection } = useSelection();
  const { lastValues } = useLastIssueDropdownValues();

  const ofRunSheet = (): IssueValues => {
    const { fromRunSheetIssueList, ...ofRun }: FromRunSheet = state ?? {};
    if (!fromRunSheetIssueList) return {};
    const { contestantID, ...place } = omit(selection, ['NRun']);
    return { ...place, contestantIDs: contestantID ? [contestantID] : [], ...ofRun };
  };
  // Each is a form of its own. What other windows store later changes nothing in it.
  const [{ key, values }, setStart] = useState(() => ({ key: 0, values: ofRunSheet() }));
  const startWith = (values: IssueValues) => setStart({ key: key + 1, values });
  return (
    <NewIssue key={key} start={values}>
      <div className="flex flex-wrap justify-end gap-2">
        <Button
          condensed
          icon={Copy}
          toolTip="Apply last issue's dropdown values"
          disabled={!lastValues}
          onClick={() => leaveSafely(() => startWith(lastValues ?? {}), 'Use previous values')}
        >
          Use previous values
        </Button>
        <Button
          condensed
          icon={RotateCcw}
          toolTip="Reset this form to its initial values"
          onClick={() => leaveSafely(() => startWith(ofRunSheet()), 'Reset form')}
        >
          Reset form
        </Button>
      </div>
    </NewIssue>
  );
}

function NewIssue({ start, children }: { start: IssueValues; children: React.ReactNode }) {
  const { openStatus } = useIssueStatuses();
  const initialValues = useMemo(
    () => ({ ...emptyIssue, ...start, userEnumIssueStatusID: openStatus?._id ?? null }),
    [start, openStatus?._id],
  );
  const { updateLastValuesFromForm } = useLastIssueDropdownValues();
  const goBack = useGoBack();
  const navigate = useNavigate();
  const draft = useCommentDraft();
  const form = useRef<() => IssueValues>(null);

  const add = useWrite({
    useMutation: inSteps(async ({ isSaved, ...values }: IssueValues & { isSaved?: boolean }) => {
      // One that only a comment has begun gets its number when it is saved.
      const number = isSaved ? await numberOf(values) : values.number;
      const { addIssue } = await sendChange(AddIssueDocument, { record: newIssueRecord({ ...values, number }) });
      if (!addIssue?.recordId) throw new Error('The server has given no id for the issue.');
      return addIssue.recordId;
    }),
    done: 'New issue created',
    failed: (reason) => `Error creating issue: ${reason}`,
    refresh: showIssues,
  });
  const say = useWrite({ useMutation: useAddIssueCommentMutation, failed: 'Unable to add the comment' });

  /** From now on it is an issue like others, which no second press can create again. */
  function goOn(id: string, handover?: CommentHandover) {
    forgetUnsavedChanges();
    void navigate(issueManagerPaths.getIdPath({ id }), { replace: true, state: handover });
  }
  async function save(values: IssueValues) {
    const id = await add({ ...values, isSaved: true });
    updateLastValuesFromForm(values);
    const comment = draft.getState();
    if (isWritten(comment)) goOn(id, { comment, isAsked: true });
    else goBack();
  }
  async function addComment(text: string) {
    const values = form.current?.() ?? start;
    const id = await add({ ...values, description: values.description || 'New issue' });
    await say({ target: 'ISSUE', subjectID: id, text }).then(
      () => goOn(id),
      () => goOn(id, { comment: text }),
    );
  }
  return (
    <IssuePageFrame
      title="Create a new issue"
      initialValues={initialValues}
      onSubmit={save}
      onClose={goBack}
      draft={draft}
      addComment={addComment}
      form={form}
    >
      {children}
    </IssuePageFrame>
  );
}
