import type { MouseEvent } from 'react';
import { showListed } from '../../api/edits/showListed.ts';
import { FlexCarSetupInfoFieldUpdatedDocument } from '../../api/generated/operations/FlexCarSetupInfoFieldUpdated.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { timeString } from '../../domain/time.ts';
import { config_default } from '../../frame/base/settings.ts';
import { useBestValuesContext } from '../../runs/data/BestValuesContext.tsx';
import { isLapTime } from '../../runs/data/best-laps.ts';
import type { RunSummary } from '../../runs/data/SessionDriverContext.tsx';
import { cn } from '../../ui/cn.ts';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { TriangleAlert } from '../../ui/icons.ts';
import { bestWords, lookOfMark } from '../laps/lap-marks.ts';
import { RunNameHeader } from './RunNameHeader.tsx';
import { useRunSheetTabContext } from './RunSheetTabContext.tsx';

interface RunSheetTabProps {
  runSheetID?: string;
  /** Id of the chosen run; null if it is another one. */
  selectedRun?: string | null;
  setSelectedRun: (runSheetID: string) => void;
  showCopyHandler?: boolean;
  runSheet?: RunSummary;
  /** The track's time zone by name. */
  trackTZ?: string | null;
}

/** One run in the strip of tabs, in a few lines. */
export function RunSheetTab(props: RunSheetTabProps) {
  const { runSheetID = '', selectedRun, setSelectedRun, showCopyHandler, runSheet } = props;
  const run = useRunSheetTabContext();
  const isSelected = runSheetID === selectedRun;

  const select = ({ detail }: MouseEvent) => {
    // The second click of two in a row.
    if (detail > 1) return;
    setSelectedRun(runSheetID);
    config_default.set('selected-run', runSheetID);
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the button inside is the same for the keyboard
    // biome-ignore lint/a11y/useKeyWithClickEvents: the button inside is the same for the keyboard
    <div
      data-testid={`runsheet-tab-${run.NRun}`}
      onClick={select}
      className={cn(
        'group/run relative min-w-36 shrink-0 border border-line px-2 py-1 text-xs hover:bg-hover',
        isSelected && 'border-accent font-semibold text-strong ring-1 ring-accent',
      )}
    >
      {/* Its click goes on to the tab. */}
      <button
        type="button"
        data-run-button
        aria-current={isSelected || undefined}
        // The chosen one is the way into the strip, and the arrow keys lead on.
        tabIndex={isSelected || selectedRun === undefined ? 0 : -1}
        aria-label={`Run ${run.NRunTiming || run.NRun}`}
        className="absolute inset-0"
      />
      <div className="relative in-data-cut:opacity-0">
        <RunNameHeader
          runSheet={runSheet}
          NRunTiming={run.NRunTiming}
          NRun={run.NRun}
          runDescription={run.runDescription}
          setupInfo={run.setupInfo}
          showCopyHandler={showCopyHandler}
          setSelectedRun={setSelectedRun}
        />
        <StartLine trackTZ={props.trackTZ} />
        <BestLine />
        {run.info && <div className="max-w-60 truncate">{run.info}</div>}
        {runSheet?.setupID && <LiveSetupInfo runSheet={runSheet} />}
      </div>
    </div>
  );
}

const isAfter = (time?: string | number | null, end?: string | null) =>
  !!time && !!end && new Date(time).getTime() > Date.parse(end);

function StartLine({ trackTZ }: { trackTZ?: string | null }) {
  const { startTime, lastPushTime, sessionEndTime, NLaps, driver } = useRunSheetTabContext();
  const isLate = isAfter(startTime, sessionEndTime);
  const endsLate = isAfter(lastPushTime, sessionEndTime);
  const colour = isLate ? 'text-error' : endsLate ? 'text-warning' : undefined;
  const warning = isLate ? 'Run starts after session finishes!' : 'Last push lap starts after session finishes!';
  return (
    <div className={cn('flex items-center gap-1', colour)}>
      {startTime && (
        <DisplayTime
          dateTime={startTime}
          timeFormat="TIME"
          useUserPreference
          trackTimeZone={trackTZ}
          classNames={cn(colour, !NLaps && 'italic')}
        />
      )}
      {colour && <Icon icon={TriangleAlert} size={12} content={warning} />}
      <span className="text-text">{startTime ? `- ${driver}` : driver}</span>
    </div>
  );
}

function BestLine() {
  const { NLaps, bestLapTime } = useRunSheetTabContext();
  // Read here alone: a new best lap concerns every tab of the strip.
  const { bestLapSes, bestLapAll } = useBestValuesContext();
  // Planned laps have no time yet, like the best of a session that nobody has driven in.
  const isTimed = isLapTime(bestLapTime);
  const mark = isTimed && bestLapTime === bestLapSes ? 'S' : isTimed && bestLapTime === bestLapAll ? 'A' : '-';
  return (
    <div>
      {NLaps}L - {NLaps > 0 && <span className={lookOfMark(mark, 0)}>{timeString(bestLapTime)}</span>}
      {NLaps > 0 && <span className="sr-only">{bestWords[mark]}</span>}
    </div>
  );
}

/** It comes with the list of runs. What somebody changes meanwhile, the server only tells of the setup. */
function LiveSetupInfo({ runSheet }: { runSheet: RunSummary }) {
  const { _id, setupID, setup, session, contestantID } = runSheet;
  useSubscription(
    { query: FlexCarSetupInfoFieldUpdatedDocument, variables: { id: setupID ?? '' } },
    (_, { carSetupUpdated }) => {
      if (!carSetupUpdated) return;
      const changed = { _id, setup: { setupInfo: carSetupUpdated.setupInfo } };
      const holds = (_: object, of: { sessionID?: string; contestantID?: string }) =>
        of.sessionID === session?._id && of.contestantID === contestantID;
      showListed(changed, [{ queryKey: ['GetRunsForSessionByDriver'], holds }]);
    },
  );
  return setup?.setupInfo ? <div className="max-w-60 truncate text-muted">{setup.setupInfo}</div> : null;
}
