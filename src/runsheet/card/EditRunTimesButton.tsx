/*
 * Opens a modal for setting a run's start and end by hand and for working out the wait before it.
 * The times come in two sets, the fields ending in Manual and those ending in LTS, each bound to
 * its own field of the run sheet. There is no common submit: Now, Clear and Calc Wait each write
 * as they are clicked. Calc Wait changes none of the times shown but writes tWaitBeforeRun.
 */
import { type ComponentProps, useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { GetRunSheetEndTimeDocument } from '../../api/generated/operations/GetRunSheetEndTime.ts';
import { logger } from '../../frame/base/log.ts';
import { useLatestRunSheet, useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';
import { useWriteRunSheet } from '../../runs/data/useWriteRunSheet.ts';
import { Button, IconButton } from '../../ui/Button.tsx';
import { BasicModal } from '../../ui/dialog/BasicModal.tsx';
import { readingZone } from '../../ui/domain/readingZone.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { Icon } from '../../ui/Icon.tsx';
import { Info, Pencil } from '../../ui/icons.ts';

export function EditRunTimesButton() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <IconButton
        icon={Pencil}
        label="Edit Start/End Time"
        testId="edit-runsheet-time-button"
        isBesideField
        onClick={() => setIsOpen(true)}
      />
      <BasicModal title="Edit Start/End Time" open={isOpen} setOpen={setIsOpen} modalWidth="w-120">
        <RunTimes />
      </BasicModal>
    </>
  );
}

const overwriteHint =
  'Use this to force the start and end times of the runsheet or to change the times from the laptime service.';

/**
 * The grid has three columns for label, field and buttons. ManualTimeRow returns a fragment so
 * that its three parts become cells of this grid; an element wrapped around them would put the
 * whole row into one cell.
 */
const RunTimes = () => (
  <div className="grid grid-cols-[auto_1fr_auto] items-center gap-x-2 gap-y-1 text-left">
    <h3 className="col-span-3 font-semibold text-strong">Manual Time</h3>
    <span className="text-muted">Start:</span>
    <RunTimeField name="startTimeManual" disabled aria-label="Manual start" />
    <CalculateWaitButton />
    <ManualTimeRow fieldName="endTimeManual" label="End:" />
    <h3 className="col-span-3 mt-4 flex items-center gap-2 font-semibold text-strong">
      Overwrite Laptime Service Time
      <Icon icon={Info} content={overwriteHint} className="text-muted" />
    </h3>
    <ManualTimeRow fieldName="startTimeLTS" label="Start:" />
    <ManualTimeRow fieldName="endTimeLTS" label="End:" />
  </div>
);

/** On the clock on which the header shows the run's times. */
function RunTimeField(props: Pick<ComponentProps<typeof RunSheetField>, 'name' | 'disabled' | 'aria-label'>) {
  const trackTimeZone = useRunSheetContext(({ session }) => session?.event?.track?.timeZone);
  return <RunSheetField {...props} type="datetime-local" timeZone={readingZone(trackTimeZone, useClock())} />;
}

/**
 * The manual start is not among these, as its field is disabled here and its row has Calc Wait in
 * place of Now and Clear.
 */
type TimeField = 'endTimeManual' | 'startTimeLTS' | 'endTimeLTS';

/**
 * The field name is both the field shown and the key written, so the buttons act on their own row.
 * Now takes the browser's clock and writes it in UTC: 14:05 at UTC+2 goes out as 12:05Z. Clear
 * writes an explicit null.
 */
function ManualTimeRow({ fieldName, label }: { fieldName: TimeField; label: string }) {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const write = useWriteRunSheet();
  return (
    <>
      <span className="text-muted">{label}</span>
      <RunTimeField name={fieldName} aria-label={`${label} ${fieldName}`} />
      <span className="flex gap-1">
        <Button
          condensed
          isBesideField
          disabled={!isEditable}
          onClick={() => write({ [fieldName]: new Date().toISOString() })}
        >
          Now
        </Button>
        <Button condensed isBesideField disabled={!isEditable} onClick={() => write({ [fieldName]: null })}>
          Clear
        </Button>
      </span>
    </>
  );
}

const waitHint =
  'Calculate the wait time before the run based on the previous run sheet end time or session start time';

function CalculateWaitButton() {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const latest = useLatestRunSheet();
  const write = useWriteRunSheet();
  // Disables the button while the request is out, so that a second click can't start another
  // calculation.
  const [isReading, setIsReading] = useState(false);

  async function calculate() {
    const { runSheet, session } = latest();
    const id = runSheet?.prevRunSheetID;
    setIsReading(true);
    try {
      const previous = id ? await fetcher(GetRunSheetEndTimeDocument, { id })() : undefined;
      // The end of the previous run comes first, then the start of the session. With || an empty
      // string falls through as well as null, and if both are missing the parse gives NaN, which
      // the next line turns into no write.
      const from = Date.parse(previous?.runSheet?.endTime || session?.tSessionStart || '');
      // In seconds, up to the moment after the request: a previous end at 10:00:00 and a clock at
      // 10:12:30 give 750.
      if (!Number.isNaN(from)) write({ tWaitBeforeRun: (Date.now() - from) / 1000 }, { since: runSheet });
    } catch (error) {
      // A failed request does not fall back to the session start. It skips the write, so the wait
      // time stays as it was.
      logger.error('The end of the previous run is out of reach', error);
    } finally {
      setIsReading(false);
    }
  }

  return (
    <Button
      condensed
      isBesideField
      toolTip={waitHint}
      isLoading={isReading}
      disabled={!isEditable || isReading}
      onClick={calculate}
    >
      Calc Wait
    </Button>
  );
}
