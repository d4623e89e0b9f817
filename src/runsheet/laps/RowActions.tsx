import { useMemo, useState } from 'react';
import { useInsertLapMutation } from '../../api/generated/operations/InsertLap.ts';
import { useRemoveLapByIdMutation } from '../../api/generated/operations/RemoveLapById.ts';
import { useSplitRunSheetForLapTableMutation } from '../../api/generated/operations/SplitRunSheetForLapTable.ts';
import { useWrite } from '../../api/useWrite.ts';
import { IconButton } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { Plus, Scissors, Trash2 } from '../../ui/icons.ts';
import type { LapTableRow } from './lap-rows.ts';
import { timingGuard, useIsTimedNow } from './useTimingGuard.ts';

interface Question {
  kind: 'split' | 'delete';
  lap: LapTableRow;
  /** Its button was pressed there. */
  row?: HTMLTableRowElement | null;
  /** Where to go on when it has been answered. */
  next?: HTMLElement;
}

const DELETE = 'Delete this lap';

/**
 * Where to go on when a row has gone: at the same button of the next lap, or else of the one before. A split takes all
 * later laps along.
 */
function placeAfter({ kind, lap, row }: Question) {
  const before = row?.parentElement?.querySelector(`[aria-label="Lap ${Number(lap.NLapRun) - 1}"]`);
  const beside = kind === 'split' ? [before] : [row?.nextElementSibling, row?.previousElementSibling];
  const buttons = beside.map((one) => one?.querySelector<HTMLElement>(`button[aria-label="${DELETE}"]:enabled`));
  const fields = beside.map((one) => one?.querySelector<HTMLElement>('input, select, [tabindex="0"]'));
  return [...buttons, ...fields].find((one) => !!one);
}

export interface LapActions {
  isTimedNow: boolean;
  insertBefore(lapID: string): void;
  ask(question: Question): void;
}

/** What the buttons of all rows do, and the one question that they ask. */
export function useLapActions(runSheetID?: string | null) {
  const [question, setQuestion] = useState<Question>();
  const { isOpen, open, setOpen } = useOpening();
  const isTimedNow = useIsTimedNow();
  const { start: insert } = useWrite({ useMutation: useInsertLapMutation, failed: 'Unable to insert the lap' });
  const remove = useWrite({ useMutation: useRemoveLapByIdMutation, failed: 'Unable to delete the lap' });
  const split = useWrite({
    useMutation: useSplitRunSheetForLapTableMutation,
    failed: 'Unable to split the run sheet',
  });

  const actions = useMemo<LapActions>(
    () => ({
      isTimedNow,
      insertBefore: (lapToInsertBeforeID) => runSheetID && insert({ runSheetID, lapToInsertBeforeID }),
      ask(question) {
        setQuestion(question);
        open();
      },
    }),
    [isTimedNow, insert, runSheetID, open],
  );

  const { kind, lap } = question ?? {};
  const confirm = async () => {
    const place = question ? placeAfter(question) : undefined;
    if (kind === 'split' && runSheetID && lap?._id) await split({ runSheetId: runSheetID, lapId: lap._id });
    if (kind === 'delete' && lap?._id && lap.NLapRun) await remove({ id: lap._id });
    if (question) question.next = place;
    setOpen(false);
  };
  const dialog = isOpen && lap && (
    <ModalConfirm
      open
      setOpen={setOpen}
      confirmButtonLabel={kind === 'split' ? 'Split' : 'Delete'}
      onConfirm={confirm}
      finalFocus={() => question?.next}
    >
      {kind === 'split'
        ? 'Are you sure you want to split the runsheet at this lap? This lap will be the first lap of the new runsheet.'
        : timingGuard(lap, isTimedNow).message}
    </ModalConfirm>
  );
  return { actions, dialog };
}

/** The run can only be cut where a clock has seen the lap. */
const hasTimestamp = ({ data }: LapTableRow) =>
  !!data?.some((entry) => entry?.tDay && (entry.source === 'LAPTIME_SERVICE' || entry.source === 'CAR_DATA_SERVICE'));

interface RowActionsProps {
  lap: LapTableRow;
  actions: LapActions;
}

/**
 * The tab key leads past these buttons to the next lap, and the arrow keys lead to them. A mouse brings out the icons of
 * its row: hundreds of them would take most of the time in which a frame has to be drawn.
 */
export function RowActions({ lap, actions }: RowActionsProps) {
  const { isFree, message } = timingGuard(lap, actions.isTimedNow);
  const canSplit = hasTimestamp(lap);
  return (
    <span className="flex justify-end [&>button]:h-[23px] [@media(hover:hover)]:[tr:not(:hover)_&:not(:focus-within)_svg]:hidden">
      <IconButton
        icon={Plus}
        label="Insert lap before this one"
        addsOne
        toolTip={isFree ? undefined : message}
        tabIndex={-1}
        disabled={!isFree}
        onClick={() => lap._id && actions.insertBefore(lap._id)}
      />
      <IconButton
        icon={Scissors}
        label="Split runsheet at this lap"
        toolTip={canSplit ? undefined : 'Lap has no valid timestamp so runsheet cannot be split'}
        tabIndex={-1}
        disabled={!canSplit}
        onClick={({ currentTarget }) => actions.ask({ kind: 'split', lap, row: currentTarget.closest('tr') })}
      />
      <IconButton
        icon={Trash2}
        label={DELETE}
        toolTip={isFree ? undefined : message}
        tabIndex={-1}
        disabled={!isFree}
        onClick={({ currentTarget }) => actions.ask({ kind: 'delete', lap, row: currentTarget.closest('tr') })}
      />
    </span>
  );
}
