/*
 * Offers the form for a new issue, and turns it into the page of the stored issue when there is
 * still something to carry on with. IssueCreatePage decides the start values and remounts NewIssue
 * to apply others; NewIssue holds the form, the comment draft and the writes. Both saving and
 * adding a comment create the issue first. After that the person either goes back or moves on to
 * the issue's own page, with later typing and an unsent comment handed over.
 */
import { useQueryClient } from '@tanstack/react-query';
import { cloneDeep, isEqual, omit } from 'es-toolkit';
import { useMemo, useRef, useState } from 'react';
import type { UseFormReturn } from 'react-hook-form';
import { useLocation } from 'react-router';
import { fetcher } from '../api/fetcher.ts';
import { AddIssueDocument } from '../api/generated/operations/AddIssue.ts';
import { useAddIssueCommentMutation } from '../api/generated/operations/AddIssueComment.ts';
import { GetIssueByIdDocument } from '../api/generated/operations/GetIssueById.ts';
import { sendChange } from '../api/sendChange.ts';
import { inSteps, useWrite } from '../api/useWrite.ts';
import { issueManagerPaths } from '../frame/base/paths.ts';
import { leaveSafely } from '../frame/leaveSafely.ts';
import { useSelection } from '../frame/SelectionContext.tsx';
import { Button } from '../ui/Button.tsx';
import { Copy, RotateCcw } from '../ui/icons.ts';
import { forgetUnsavedChanges } from '../ui/unsaved.ts';
import { useGoBack } from '../ui/useGoBack.ts';
import { useIsHere, useLeavePage } from '../ui/useLeavePage.ts';
import { isWritten, useCommentDraft } from './discussion/comment-draft.ts';
import { type CommentHandover, handOverForm } from './form/comment-handover.ts';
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

  // Start values from a run sheet, or none if no run sheet led here. The selection comes first
  // without NRun, and what the run sheet says is spread last, so it wins. A selected contestantID
  // 'c1' becomes contestantIDs ['c1'], and a missing one becomes an empty list.
  const ofRunSheet = (): IssueValues => {
    const { fromRunSheetIssueList, ...ofRun }: FromRunSheet = state ?? {};
    if (!fromRunSheetIssueList) return {};
    const { contestantID, ...place } = omit(selection, ['NRun']);
    return { ...place, contestantIDs: contestantID ? [contestantID] : [], ...ofRun };
  };
  // Each is a form of its own. What other windows store later changes nothing in it.
  const [{ key, values }, setStart] = useState(() => ({ key: 0, values: ofRunSheet() }));
  // The raised key, say from 0 to 1, makes React mount a new NewIssue. With the same key the
  // mounted form would stay, together with its state.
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
  // The order of the spreads matters: start fills in over the empty issue, and the open status
  // comes last, so it beats a status in start, such as one from the last issue. It is null until
  // the statuses are loaded, and the values are then worked out again.
  const initialValues = useMemo(
    () => ({ ...emptyIssue, ...start, userEnumIssueStatusID: openStatus?._id ?? null }),
    [start, openStatus?._id],
  );
  const { updateLastValuesFromForm } = useLastIssueDropdownValues();
  const goBack = useGoBack();
  const isHere = useIsHere();
  const leave = useLeavePage();
  const cache = useQueryClient();
  const draft = useCommentDraft();
  const form = useRef<UseFormReturn<IssueValues>>(null);
  const [isStored, setStored] = useState(false);
  // A deep copy, because save compares it later with the form as it is by then. Nested values
  // shared with the form could change along with it and hide what was typed meanwhile.
  const valuesNow = (): IssueValues => cloneDeep(form.current?.getValues() ?? start);

  const add = useWrite({
    useMutation: inSteps(async ({ isSaved, ...values }: IssueValues & { isSaved?: boolean }) => {
      // One that only a comment has begun gets its number when it is saved.
      const number = isSaved ? await numberOf(values) : values.number;
      const { addIssue } = await sendChange(AddIssueDocument, { record: newIssueRecord({ ...values, number }) });
      if (!addIssue?.recordId) throw new Error('The server has given no id for the issue.');
      // Keeps the form disabled after the write has ended, while the comment is sent or the
      // issue's page is prepared. The pending state alone would release it in between and allow a
      // second issue.
      setStored(true);
      return addIssue.recordId;
    }),
    done: 'New issue created',
    failed: (reason) => `Error creating issue: ${reason}`,
    refresh: showIssues,
  });
  const say = useWrite({ useMutation: useAddIssueCommentMutation, failed: 'Unable to add the comment' });

  /** From now on it is an issue like others, which no second press can create again. */
  async function goOn(id: string, sent: IssueValues, handover?: CommentHandover) {
    // Its page must be there at once for whoever is typing.
    const queryKey = ['GetIssueByID', { id }];
    // Puts the issue into the query cache before the page changes. A failure is ignored, since the
    // issue is stored by now and its page asks for it as well.
    await cache.fetchQuery({ queryKey, queryFn: fetcher(GetIssueByIdDocument, { id }), retry: false }).catch(() => {});
    // Whoever has left this page during the fetch is not pulled to the issue.
    if (!isHere()) return;
    const { current } = form;
    if (current) handOverForm({ id, sent, valuesNow: current.getValues });
    // Comes after the handover and before leaving: what was typed has been passed on, so it need
    // not count as unsaved here.
    forgetUnsavedChanges();
    // With replace, the issue's page takes the place of this one in the history, so going back
    // does not lead to the form for creating it.
    leave(issueManagerPaths.getIdPath({ id }), { replace: true, state: handover });
  }
  async function save(values: IssueValues) {
    const sent = valuesNow();
    const id = await add({ ...values, isSaved: true });
    updateLastValuesFromForm(values);
    // The draft is read after the write, so a comment typed during it counts. A written comment
    // goes along with isAsked, which makes the issue's page ask about it at once. Otherwise an
    // unchanged form goes back, and one changed during the write goes on to the issue's page.
    const comment = draft.getState();
    if (isWritten(comment)) await goOn(id, sent, { comment, isAsked: true });
    else if (isEqual(valuesNow(), sent)) goBack();
    else await goOn(id, sent);
  }
  async function addComment(text: string) {
    const sent = valuesNow();
    // A comment needs an issue to belong to, so one is created from the form as it stands, with a
    // substitute for an empty description. Without isSaved, the number stays as typed. If the
    // comment then fails, the issue exists all the same, and its page receives the text as a
    // draft.
    const id = await add({ ...sent, description: sent.description || 'New issue' });
    await say({ target: 'ISSUE', subjectID: id, text }).then(
      () => goOn(id, sent),
      () => goOn(id, sent, { comment: text }),
    );
  }
  return (
    <IssuePageFrame
      title="Create a new issue"
      initialValues={initialValues}
      onSubmit={save}
      onClose={goBack}
      disabled={add.isPending || isStored}
      draft={draft}
      addComment={addComment}
      form={form}
    >
      {children}
    </IssuePageFrame>
  );
}
