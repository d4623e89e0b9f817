/*
 * Draws the dialog that shows changes the server does not have, in two groups: refused edits, each
 * with its reason and two buttons, and waiting edits and laps, which can only be looked at. The
 * lists come from the hooks of the edits module and the dialog keeps no state of its own. To say
 * what a change belongs to, a row looks up records in the query cache by ID and hands them, with
 * the edit, to the functions of edit-words, which make the text.
 */
import type { ReactNode } from 'react';
import type { Edit } from '../../api/edits/edit.ts';
import {
  discardEdit,
  retryEdit,
  useRefusedEdits,
  useWaitingEdits,
  useWaitingLaps,
  type WaitingLap,
} from '../../api/edits/edits.ts';
import { useGetCarSetupQuery } from '../../api/generated/operations/GetCarSetup.ts';
import { useGetCarSetupForSetupSheetFlexQuery } from '../../api/generated/operations/GetCarSetupForSetupSheetFlex.ts';
import { useGetRunPlannerWithSessionEventDataQuery } from '../../api/generated/operations/GetRunPlannerWithSessionEventData.ts';
import { useGetRunSheetByIdQuery } from '../../api/generated/operations/GetRunSheetById.ts';
import { useGetTyreInfoQuery } from '../../api/generated/operations/GetTyreInfo.ts';
import { useGetTyreSetForTyreSetEditPageQuery } from '../../api/generated/operations/GetTyreSetForTyreSetEditPage.ts';
import { Button } from '../../ui/Button.tsx';
import { DialogShell } from '../../ui/dialog/DialogShell.tsx';
import { Empty } from '../../ui/Empty.tsx';
import {
  type KnownRecords,
  NOTHING,
  placeTyped,
  replacedText,
  runName,
  standingText,
  wordsOf,
  wordsOfLap,
} from './edit-words.ts';

/** This machine may have the record: nothing is read for the list. */
const known = { enabled: false };

/**
 * Disabled queries give only what the cache already holds, so any field of the result may be
 * undefined. The ID can belong to more than one kind of record, which is why each query is tried
 * with it. The hooks are called unconditionally, because React needs the same order on each
 * render.
 */
function useKnownRecords(id: string): KnownRecords {
  const whole = useGetCarSetupQuery({ id }, known).data?.carSetup;
  const flexible = useGetCarSetupForSetupSheetFlexQuery({ id }, known).data?.carSetup;
  // Two queries can hold the same car setup. The second one counts only if the first has nothing
  // in the cache.
  const setup = whole ?? flexible;
  // A setup leads on to its run sheet: for setup s1 with runSheetID r7 the sheet is looked up as
  // r7. Without a cached setup the ID itself is used, which suits edits and laps that carry the ID
  // of a run sheet.
  return {
    setup,
    runSheet: useGetRunSheetByIdQuery({ id: setup?.runSheetID ?? id }, known).data?.runSheet,
    tyre: useGetTyreInfoQuery({ id }, known).data?.tyre,
    tyreSet: useGetTyreSetForTyreSetEditPageQuery({ id }, known).data?.tyreSet,
    runPlan: useGetRunPlannerWithSessionEventDataQuery({ runPlanID: id }, known).data?.runPlan,
  };
}

interface EntryProps {
  place: string;
  /**
   * Line breaks in it are kept, but it is cut after three lines.
   */
  words: string;
  /** What to do, where there is something to decide. */
  buttons?: ReactNode;
  /**
   * Stands below the words in the same column, such as the text now in place or the refusal.
   */
  children?: ReactNode;
}

const Entry = ({ place, words, buttons, children }: EntryProps) => (
  <li className="flex items-center gap-2 py-2">
    <span className="min-w-0 flex-1">
      <span className="block truncate text-xs text-muted">{place}</span>
      <span className="line-clamp-3 whitespace-pre-line text-strong">{words}</span>
      {children}
    </span>
    {buttons}
  </li>
);

const Standing = ({ children }: { children: ReactNode }) => (
  <span className="line-clamp-3 text-xs whitespace-pre-line text-muted">{children}</span>
);

function RefusedEdit({ edit }: { edit: Edit }) {
  const records = useKnownRecords(edit.id);
  // Without a text the "Now there" line is left out; the refusal below it does not depend on it.
  const standing = standingText(edit);
  return (
    <Entry
      place={placeTyped(edit, records)}
      words={wordsOf(edit, records)}
      buttons={
        <>
          <Button condensed onClick={() => retryEdit(edit)}>
            {edit.isReplaced ? 'Put Back' : 'Try Again'}
          </Button>
          <Button condensed destructive ghost onClick={() => discardEdit(edit)}>
            Discard
          </Button>
        </>
      }
    >
      {standing && <Standing>Now there: {standing}</Standing>}
      <span className="block text-xs text-error">{edit.refusal}</span>
    </Entry>
  );
}

/** It may be on its way at this moment, so there is nothing to decide. */
function WaitingEdit({ edit }: { edit: Edit }) {
  const records = useKnownRecords(edit.id);
  // Besides a missing text, NOTHING also drops the "Instead of" line, so the row then shows only
  // the place and the words.
  const standing = replacedText(edit);
  return (
    <Entry place={placeTyped(edit, records)} words={wordsOf(edit, records)}>
      {standing && standing !== NOTHING && <Standing>Instead of: {standing}</Standing>}
    </Entry>
  );
}

/**
 * The place falls back in steps: the name of the cached run sheet, then the place kept with the
 * lap, then a plain word. With || an empty name falls through as well, which ?? would let stand.
 */
function NewLap({ lap }: { lap: WaitingLap }) {
  const { runSheet } = useKnownRecords(lap.runSheetID);
  return <Entry place={runName(runSheet) || lap.place || 'Run sheet'} words={wordsOfLap(lap)} />;
}

/**
 * The same field of the same record may occur with both states of isReplaced, so the flag is part
 * of the key. Path ['a', 'b'] of record r1 gives "r1 a.b false".
 */
const keyOf = ({ id, path, isReplaced }: Edit) => `${id} ${path.join('.')} ${isReplaced}`;

const List = ({ title, children }: { title?: string; children: ReactNode }) => (
  <section className="not-first:mt-4">
    {title && <h3 className="border-b border-line-soft pb-1 font-semibold text-warning">{title}</h3>}
    <ul className="divide-y divide-line-soft">{children}</ul>
  </section>
);

/**
 * What the server doesn't have yet. What it would not take stands there with the reason until the person has decided; the
 * rest goes by itself.
 */
export function OpenEditsDialog({ close }: { close: () => void }) {
  const refused = useRefusedEdits();
  const waiting = useWaitingEdits();
  const laps = useWaitingLaps();
  // Laps count too: no waiting edit and one lap make 1 > 0, so the second list is drawn.
  // "Everything is saved" needs this to be false and the refused list to be empty.
  const waits = waiting.length + laps.length > 0;
  return (
    <DialogShell
      open
      title="Changes that are not saved"
      onCloseRequest={close}
      closeButton={{ onClick: close, testId: 'refused-edits-close' }}
      className="w-160"
    >
      {refused.length === 0 && !waits && <Empty text="Everything is saved" />}
      {refused.length > 0 && (
        <List>
          {refused.map((edit) => (
            <RefusedEdit key={keyOf(edit)} edit={edit} />
          ))}
        </List>
      )}
      {waits && (
        <List title="Waiting for the server">
          {waiting.map((edit) => (
            <WaitingEdit key={keyOf(edit)} edit={edit} />
          ))}
          {laps.map((lap) => (
            <NewLap key={`${lap.runSheetID} ${lap.typedAt} ${wordsOfLap(lap)}`} lap={lap} />
          ))}
        </List>
      )}
    </DialogShell>
  );
}
