/*
 * Renders a bar that adds planned laps to a run, either from a stored sequence or as a number of
 * laps of one type, and that can also set the start time or delete the laps. The choices live in
 * local state, from which the label, the enabled state and the request are derived at each render.
 * The button and Ctrl+Shift+L both end in the same function, which checks again whether drafting
 * is possible. Drafting and deleting name the same run sheet query for refresh. Both components
 * read the lap table context, so they must be rendered inside its provider.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { useApplyLapSequenceToRunSheetMutation } from '../../api/generated/operations/ApplyLapSequenceToRunSheet.ts';
import { useGetLapSequencesForDraftSectionQuery } from '../../api/generated/operations/GetLapSequencesForDraftSection.ts';
import { RemoveLapByIdDocument } from '../../api/generated/operations/RemoveLapById.ts';
import { useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { useManyWrites } from '../../records/useManyWrites.ts';
import { useLatestRunSheet, useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useWriteRunSheet } from '../../runs/data/useWriteRunSheet.ts';
import { Button } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { readingZone } from '../../ui/domain/readingZone.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { Trash2 } from '../../ui/icons.ts';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { ValueInput } from '../../ui/stateful-form/ValueInput.tsx';
import { useLapTable } from './LapTableContext.ts';
import { TIMED_NOW } from './useTimingGuard.ts';

/**
 * These texts double as state values. The first option of the sequence select has no value
 * attribute, so the browser reports its text, and the comparison with this constant is what tells
 * that nothing is chosen.
 */
const NO_SEQUENCE = 'Select Sequence';
const NO_TYPE = 'Select Value';

const seconds = { type: 'TIME', unit: 'SECONDS' } as const;

/** The draft bars on the page. */
const bars = new Set<HTMLElement>();

/** The keys mean the run that the person is in, or the only one that there is. */
function isMeant(bar: HTMLElement) {
  // With several bars on the page and the focus outside all their runs, none of them answers the
  // keys. With a single bar the focus doesn't matter.
  const run = bar.closest('article') ?? bar.closest('section') ?? bar;
  return run.contains(document.activeElement) || bars.size === 1;
}

/**
 * The id is part of the key, so that the refresh is aimed at this run sheet and not at those of
 * other runs.
 */
const concerned = (runSheetID: string) => [['GetRunSheetByID', { id: runSheetID }]] as const;

/** Adds planned laps to the run. */
export function DraftBar({ runSheetID }: { runSheetID: string }) {
  const { lapTypeConfig, referenceLaptimes } = useLapTable();
  const isFetching = useRunSheetContext(({ fetchStatus }) => fetchStatus === 'fetching');
  const { data } = useGetLapSequencesForDraftSectionQuery();
  const trackTimeZone = useRunSheetContext(({ session }) => session?.event?.track?.timeZone);
  const clock = useClock();
  const writeRunSheet = useWriteRunSheet();
  const [sequence, setSequence] = useState(NO_SEQUENCE);
  const [lapType, setLapType] = useState(NO_TYPE);
  const [count, setCount] = useState<number | null>(1);
  const [lapTime, setLapTime] = useState<number | null>(null);
  const bar = useRef<HTMLDivElement>(null);

  const { start, isPending } = useWrite({
    useMutation: useApplyLapSequenceToRunSheetMutation,
    failed: 'The laps were not drafted',
    refresh: concerned(runSheetID),
  });

  // A chosen sequence wins over the type, amount and time, whose controls are disabled meanwhile
  // but keep their values. A cleared amount is null and counts as no laps. Nothing can be drafted
  // while the run sheet is being fetched or an earlier draft is still pending.
  const hasSequence = sequence !== NO_SEQUENCE;
  const hasLaps = count !== null && count > 0 && lapType !== NO_TYPE;
  const canDraft = (hasSequence || hasLaps) && !isFetching && !isPending;
  // With 3 laps of a type whose configured name is "Push" this reads "+ Draft 3 Push Laps". A type
  // that has no configuration shows its raw value.
  const label = hasSequence
    ? '+ Draft Sequence'
    : hasLaps
      ? `+ Draft ${count} ${lapTypeConfig.get(lapType as EnumLapType)?.name ?? lapType} Laps`
      : 'Select sequence or type';

  // The keys don't pass through the button, so its disabled state can't stop them and canDraft is
  // tested here too. The check of the inputs stops at the first invalid one, which shows its
  // message in the browser; disabled inputs count as valid.
  function draft() {
    const inputs = bar.current?.querySelectorAll('input') ?? [];
    if (!canDraft || ![...inputs].every((input) => input.reportValidity())) return;
    if (hasSequence) return start({ runSheetID, lapSequenceID: sequence });
    // A time of 0 is sent as it is, while an empty time is left undefined.
    start({
      runSheetID,
      lapSequenceID: null,
      lapType: lapType as EnumLapType,
      lapCount: count,
      lapTime: lapTime ?? undefined,
    });
  }

  // The listener is added once, on mount. As an effect event this still sees the choices of the
  // latest render; a plain closure would draft with those of the first.
  const onKey = useEffectEvent((event: KeyboardEvent) => {
    // Shift makes the key a capital L. The browser's own action is prevented just for the bar that
    // is meant.
    if (event.key !== 'L' || !event.ctrlKey || !event.shiftKey || !bar.current || !isMeant(bar.current)) return;
    event.preventDefault();
    draft();
  });
  // The element is held in a variable because the ref is already null when the cleanup runs on
  // unmount. Taking it out of the set matters to the others: the last bar left answers the keys
  // without having the focus.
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
    <div ref={bar} className="flex flex-wrap items-center gap-x-2 gap-y-1 px-2 pb-1 text-xs print:hidden">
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
            // Each change of type overwrites the time, even one typed by hand, with the first
            // reference entry's time for that type, or with 0 if there is none.
            setLapType(target.value);
            setLapTime(referenceLaptimes?.[0]?.[target.value as EnumLapType] ?? 0);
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
      <ValueInput<number | null>
        aria-label="Amount"
        inputSize="condensed"
        min={1}
        step={1}
        value={count}
        disabled={hasSequence}
        onChange={setCount}
        containerClassName="w-12"
      />
      Lap(s)
      <ValueInput<number | null>
        aria-label="Lap time in seconds"
        inputSize="condensed"
        typedUnit={seconds}
        value={lapTime}
        disabled={hasSequence}
        onChange={setLapTime}
        containerClassName="w-20"
      />
      <Button condensed primary addsOne disabled={!canDraft} isLoading={isPending} onClick={draft}>
        {label}
      </Button>
      <Button
        condensed
        toolTip="Use to set the start time of the runsheet to now. This will override data from the laptime service."
        onClick={() => {
          // The start is written as a UTC instant; the zone goes along just in the format.
          const format = { type: 'datetime-local', timeZone: readingZone(trackTimeZone, clock) };
          writeRunSheet({ startTimeLTS: new Date().toISOString() }, { label: 'Start', format });
        }}
      >
        Start Now
      </Button>
      <span className="grow" />
      <DeleteLapsButton runSheetID={runSheetID} />
    </div>
  );
}

/**
 * Asks first, then deletes the laps one by one by their ids. The button is blocked when at least
 * one lap carries a hash of the laptime service and the table's actions say that the run is timed
 * now; either alone leaves it usable.
 */
function DeleteLapsButton({ runSheetID }: { runSheetID: string }) {
  const { isOpen: isAsking, setOpen: setIsAsking } = useOpening();
  const latest = useLatestRunSheet();
  const { actions } = useLapTable();
  const isTimed = useRunSheetContext(({ laps }) => laps.some(({ laptimeServiceHash }) => laptimeServiceHash));
  const isBlocked = isTimed && actions.isTimedNow;

  const { run: remove } = useManyWrites({
    send: (id: string) => fetcher(RemoveLapByIdDocument, { id })(),
    failed: () => 'Unable to delete all laps',
    refresh: concerned(runSheetID),
  });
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
        onConfirm={async () => {
          // The ids are read at the moment of confirming and not from the render that opened the
          // question. If any deletion is refused the dialog stays open, so that it can be
          // confirmed again.
          const refused = await remove(latest().laps.map(({ _id }) => _id));
          if (!refused.length) setIsAsking(false);
        }}
      >
        Are you sure you wish to delete all laps?
      </ModalConfirm>
    </>
  );
}
