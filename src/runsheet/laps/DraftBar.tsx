import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { useApplyLapSequenceToRunSheetMutation } from '../../api/generated/operations/ApplyLapSequenceToRunSheet.ts';
import { useGetLapSequencesForDraftSectionQuery } from '../../api/generated/operations/GetLapSequencesForDraftSection.ts';
import { useRemoveLapByIdMutation } from '../../api/generated/operations/RemoveLapById.ts';
import { notNullish } from '../../domain/guards.ts';
import { parseTime } from '../../domain/time.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { Trash2 } from '../../ui/icons.ts';
import { StyledInputSmall } from '../../ui/StyledInputSmall.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { useLatestRunSheet, useRunSheetContext } from '../data/RunSheetContext.tsx';
import { useWriteRunSheet } from '../data/useWriteRunSheet.ts';
import { useLapTable } from './LapTableContext.ts';
import { TIMED_NOW } from './useTimingGuard.ts';

const NO_SEQUENCE = 'Select Sequence';
const NO_TYPE = 'Select Value';

/** The draft bars on the page. */
const bars = new Set<HTMLElement>();

/** The keys mean the run that the person is in, or the only one that there is. */
function isMeant(bar: HTMLElement) {
  const run = bar.closest('article') ?? bar.closest('section') ?? bar;
  return run.contains(document.activeElement) || bars.size === 1;
}

/** Lists that show a run's laps, or what its tyres have done. */
const CONCERNED = ['GetSessionRunSheetLaps', 'GetTyreForEventContestant', 'GetTyreSetsForEventContestant'];

function useRefreshLaps(runSheetID: string) {
  const client = useQueryClient();
  return () =>
    Promise.all(
      [['GetRunSheetByID', { id: runSheetID }], ...CONCERNED.map((name) => [name])].map((queryKey) =>
        client.invalidateQueries({ queryKey }),
      ),
    );
}

/** Adds planned laps to the run. */
export function DraftBar({ runSheetID }: { runSheetID: string }) {
  const { lapTypeConfig, referenceLaptimes } = useLapTable();
  const isFetching = useRunSheetContext(({ fetchStatus }) => fetchStatus === 'fetching');
  const { data } = useGetLapSequencesForDraftSectionQuery();
  const refresh = useRefreshLaps(runSheetID);
  const writeRunSheet = useWriteRunSheet();
  const [sequence, setSequence] = useState(NO_SEQUENCE);
  const [lapType, setLapType] = useState(NO_TYPE);
  const [amount, setAmount] = useState('1');
  const [lapTime, setLapTime] = useState('');
  const bar = useRef<HTMLDivElement>(null);

  const { mutate, isPending } = useApplyLapSequenceToRunSheetMutation({
    onSuccess({ applyLapSequenceToRunSheet: answer }) {
      if (answer?.success === false) showErrorNotification(answer.message ?? 'The laps were not drafted');
      return refresh();
    },
  });

  const hasSequence = sequence !== NO_SEQUENCE;
  const count = Number.parseInt(amount, 10);
  const hasLaps = count > 0 && lapType !== NO_TYPE;
  const canDraft = (hasSequence || hasLaps) && !isFetching && !isPending;
  const label = hasSequence
    ? '+ Draft Sequence'
    : hasLaps
      ? `+ Draft ${count} ${lapTypeConfig.get(lapType as EnumLapType)?.name ?? lapType} Laps`
      : 'Select sequence or type';

  function draft() {
    if (!canDraft) return;
    if (hasSequence) return mutate({ runSheetID, lapSequenceID: sequence });
    mutate({
      runSheetID,
      lapSequenceID: null,
      lapType: lapType as EnumLapType,
      lapCount: count,
      lapTime: parseTime(lapTime) ?? undefined,
    });
  }

  const onKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'L' || !event.ctrlKey || !event.shiftKey || !bar.current || !isMeant(bar.current)) return;
    event.preventDefault();
    draft();
  });
  useEffect(() => {
    const element = bar.current;
    if (!element) return;
    bars.add(element);
    const listener = (event: KeyboardEvent) => onKey(event);
    addEventListener('keydown', listener);
    return () => {
      bars.delete(element);
      removeEventListener('keydown', listener);
    };
  }, []);

  return (
    <div ref={bar} className="flex flex-wrap items-center gap-x-2 gap-y-1 px-2 pb-1 text-xs">
      Draft Sequence:
      <StyledSelectSmall
        aria-label="Draft Sequence"
        value={sequence}
        onChange={({ target }) => setSequence(target.value)}
        className="w-36"
      >
        <option>{NO_SEQUENCE}</option>
        {(data?.lapSequences?.items ?? []).filter(notNullish).map(({ _id, name }) => (
          <option key={_id} value={_id}>
            {name}
          </option>
        ))}
      </StyledSelectSmall>
      <span className="pl-2">Draft Laps:</span>
      {lapTypeConfig.size > 0 && (
        <StyledSelectSmall
          aria-label="Draft Laps"
          value={lapType}
          disabled={hasSequence}
          onChange={({ target }) => {
            setLapType(target.value);
            setLapTime(`${referenceLaptimes?.[0]?.[target.value as EnumLapType] ?? 0}`);
          }}
          className="w-28"
        >
          <option value={NO_TYPE}>Select Type</option>
          {[...lapTypeConfig].map(([type, { name }]) => (
            <option key={type} value={type}>
              {name}
            </option>
          ))}
        </StyledSelectSmall>
      )}
      <StyledInputSmall
        aria-label="Amount"
        type="number"
        min={1}
        value={amount}
        disabled={hasSequence}
        onChange={({ target }) => setAmount(target.value)}
        className="w-14"
      />
      Lap(s)
      <StyledInputSmall
        aria-label="Lap time in seconds"
        inputMode="decimal"
        value={lapTime}
        disabled={hasSequence}
        onChange={({ target }) => setLapTime(target.value)}
        className="w-16"
      />
      s
      <Button condensed primary disabled={!canDraft} isLoading={isPending} onClick={draft}>
        {label}
      </Button>
      <Button
        condensed
        toolTip="Use to set the start time of the runsheet to now. This will override data from the laptime service."
        onClick={() => writeRunSheet({ startTimeLTS: new Date().toISOString() })}
      >
        Start Now
      </Button>
      <span className="grow" />
      <DeleteLapsButton refresh={refresh} />
    </div>
  );
}

function DeleteLapsButton({ refresh }: { refresh: () => Promise<unknown> }) {
  const [isAsking, setIsAsking] = useState(false);
  const latest = useLatestRunSheet();
  const { mutateAsync: remove } = useRemoveLapByIdMutation();
  const { actions } = useLapTable();
  const isTimed = useRunSheetContext(({ laps }) => laps.some(({ laptimeServiceHash }) => laptimeServiceHash));
  const isBlocked = isTimed && actions.isTimedNow;

  const removeAll = async () => {
    await Promise.all(latest().laps.map(({ _id }) => remove({ id: _id })));
    await refresh();
    setIsAsking(false);
  };
  return (
    <>
      <Button
        condensed
        icon={Trash2}
        disabled={isBlocked}
        toolTip={isBlocked ? TIMED_NOW : undefined}
        aria-label="Delete Laps"
        onClick={() => setIsAsking(true)}
      >
        Laps
      </Button>
      <ModalConfirm
        title="Delete Laps"
        open={isAsking}
        setOpen={setIsAsking}
        confirmButtonLabel="Delete"
        onConfirm={() => removeAll().catch(() => {})}
      >
        Are you sure you wish to delete all laps?
      </ModalConfirm>
    </>
  );
}
