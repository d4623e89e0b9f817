/*
 * Draws the header of a run sheet card from the run sheet context: a small line with origin and
 * dates, then a row of facts, some of them editable fields. The small components below read what
 * they show from the context themselves, so the header passes no run data down. Its props concern
 * folding alone and go on to RunSheetActions unread.
 */
import type { ReactNode } from 'react';
import { timeString } from '../../domain/time.ts';
import { isLapTime } from '../../runs/data/best-laps.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';
import { useDriverName } from '../../runs/data/useDriverName.ts';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';
import { bestWords } from '../laps/lap-marks.ts';
import { EditRunTimesButton } from './EditRunTimesButton.tsx';
import { HeaderEndTime, HeaderStartTime } from './HeaderTimes.tsx';
import { RunSheetActions } from './RunSheetActions.tsx';
import { RunSheetDriverSelect } from './RunSheetDriverSelect.tsx';
import { RunSheetTeam } from './RunSheetTeam.tsx';

interface RunSheetCardHeaderProps {
  isFolded: boolean;
  setIsFolded: (isFolded: boolean) => void;
}

/** Which run it is, its main facts, and what can be done with it as a whole. */
export const RunSheetCardHeader = (fold: RunSheetCardHeaderProps) => (
  <header className="border-b border-line-soft bg-surface px-2 pb-1">
    <div className="flex min-h-5 flex-wrap items-center gap-x-6 text-2xs text-muted">
      <Origin />
      <Changes />
    </div>
    <div className="flex flex-wrap items-center gap-x-4 gap-y-1">
      <SessionName />
      <Fact label="Driver:">
        <RunSheetDriverSelect />
      </Fact>
      <RunNumber />
      <Fact label="Data Run #">
        <RunSheetField name="NRun" type="number" isWhole textAlign="left" aria-label="Data Run #" className="w-10" />
      </Fact>
      <LapCount />
      <BestLap />
      <HeaderStartTime />
      <span className="flex items-center">
        <HeaderEndTime />
        <EditRunTimesButton />
      </span>
      <CustomTooltipWrapper content="Check this if timing service should ignore this run. I.e. for In-grid">
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the field is one */}
        <label id="timingServiceShouldIgnore" className="flex items-center gap-1.5">
          <RunSheetField name="timingServiceShouldIgnore" type="checkbox" aria-label="Ignore in timing" />
          Ignore in timing
        </label>
      </CustomTooltipWrapper>
      <Fact label="Info:" className="min-w-40 flex-1">
        <RunSheetField name="info" type="text" aria-label="Info" className="flex-1" />
      </Fact>
      <RunSheetActions {...fold} />
    </div>
  </header>
);

/**
 * The label is optional, as for the run number and the lap count, whose text speaks for itself.
 * Without min-w-0 a flex item does not get narrower than its content, and a long one would push
 * the row wide.
 */
const Fact = ({ label, className, children }: { label?: string; className?: string; children: ReactNode }) => (
  <span className={cn('flex items-center gap-1 whitespace-nowrap', className)}>
    {label && <span className="text-muted">{label}</span>}
    <span className="flex min-w-0 flex-1 items-center gap-1 font-medium text-strong">{children}</span>
  </span>
);

function Origin() {
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id);
  // Takes the run's id as well as the driver from the context. If no name comes back, the line
  // says "Unknown".
  const driver = useDriverName(
    id,
    useRunSheetContext((view) => view.driver),
  );
  // The same number that RunNumber shows. The editable "Data Run #" is another field, NRun, and
  // the two can differ.
  const number = useRunSheetContext(({ runSheet }) => runSheet?.NRunTiming);
  return (
    <span className="mr-auto flex flex-wrap items-center gap-x-1">
      Runsheet: {id} — Driver: {driver || 'Unknown'} -- Run:{number} --{' '}
      <span className="flex items-center gap-1">
        Team: <RunSheetTeam />
      </span>
    </span>
  );
}

function Changes() {
  const runSheet = useRunSheetContext((view) => view.runSheet);
  // Undefined as long as the session, its event or its track is missing, so DisplayTime has to do
  // without it then.
  const trackTimeZone = useRunSheetContext(({ session }) => session?.event?.track?.timeZone);
  // One set of options for the three times, so that they are shown by the same rule.
  const time = { useUserPreference: true, trackTimeZone };
  // The KPI time is left out when there is none, while the labels of the other two stay even
  // without a value.
  return (
    <>
      {runSheet?.kpiUpdatedAt && (
        <span>
          KPI updated: <DisplayTime {...time} dateTime={runSheet.kpiUpdatedAt} />
        </span>
      )}
      <span>
        Last Modified: {runSheet?.lastModifiedBy?.name} @ <DisplayTime {...time} dateTime={runSheet?.updatedAt} />
      </span>
      <span>
        Created At: <DisplayTime {...time} dateTime={runSheet?.createdAt} />
      </span>
    </>
  );
}

function SessionName() {
  // With || an empty short name also becomes "NoSession", which ?? would let through.
  const name = useRunSheetContext(({ session }) => session?.shortName) || 'NoSession';
  return (
    <Fact label="Session:">
      <span title={name} className="max-w-60 truncate">
        {name}
      </span>
    </Fact>
  );
}

const RunNumber = () => <Fact>Run #{useRunSheetContext(({ runSheet }) => runSheet?.NRunTiming)}</Fact>;

const LapCount = () => <Fact>{useRunSheetContext(({ laps }) => laps.length)} Laps</Fact>;

function BestLap() {
  const best = useRunSheetContext(({ bestLapTime }) => bestLapTime);
  // Equal times alone are not enough: with no laps both may be missing, and undefined equals
  // undefined. Hence isLapTime is asked first. A run that ties with the session's best is marked
  // as well.
  const isBestOfSession = useRunSheetContext(
    ({ bestLapTime, bestLapSes }) => isLapTime(bestLapTime) && bestLapTime === bestLapSes,
  );
  // A missing or zero best time leaves the place empty rather than formatting it. The colour says
  // nothing to a screen reader, so the same meaning is added as hidden words.
  return (
    <Fact label="Best:">
      <b className={cn(isBestOfSession && 'text-best-session')}>{best ? timeString(best) : ''}</b>
      {isBestOfSession && <span className="sr-only">{bestWords.S}</span>}
    </Fact>
  );
}
