/*
 * Works out when a run would start and end with the laps under edit, and how much session time
 * would be left. The laps are turned into lap times from the plan, summed up and added to the
 * planned start. If a time is missing, a sentence takes the place of the figures, since the sum
 * would be too low. The warning about missing references stands below in either case.
 */
import { sumBy } from 'es-toolkit';
import type { ReactNode } from 'react';
import { notNullish } from '../../../domain/guards.ts';
import { timeStringFromSeconds } from '../../../domain/time.ts';
import { CustomTooltipWrapper } from '../../../ui/CustomTooltipWrapper.tsx';
import { DisplayTime } from '../../../ui/domain/DisplayTime.tsx';
import type { EditorLap } from '../../lap-sequence/lap-sequence.ts';
import { usePlannedRun, useRunPlannerContext } from '../RunPlannerContext.tsx';
import { MissingReferences } from './SequenceWarnings.tsx';

/** When the run would begin and end with the edited laps, as far as the plan itself knows their times. */
export function TimingPreview({ runID, laps }: { runID: string; laps: readonly EditorLap[] }) {
  const lapTimes = useRunPlannerContext(({ runPlan }) => runPlan?.tLapExpected);
  const sessionEnd = useRunPlannerContext(({ sessionData }) => sessionData.sessionEnd);
  const trackTimeZone = useRunPlannerContext(({ trackTimeZone }) => trackTimeZone);
  // In milliseconds, ready for adding. Without a planned start it is undefined, and so is the end.
  const start = usePlannedRun(runID, ({ plannedRunStart }) => plannedRunStart?.getTime());
  // Laps without a type are left out, but a type without a time stays in as undefined so that the
  // check before the figures can see it. With { A: 90 }, the laps [A, no type, B] give [90,
  // undefined].
  const times = laps.flatMap(({ lapType }) => (lapType ? [lapTimes?.[lapType]] : []));
  // A gap counts as 0 here, yet the sum is shown only if there are no gaps. An empty sequence
  // passes that check with a duration of 0.
  const duration = sumBy(times, (time) => time ?? 0);
  // Lap times are in seconds and the start in milliseconds: two laps of 90 s move the end by
  // 180000.
  const end = start === undefined ? undefined : start + duration * 1000;
  // Back in seconds. A run that ends 60 s after the session gives -60, which is shown as 00:00:00,
  // just like an unknown start or session end.
  const left = end === undefined || sessionEnd === undefined ? 0 : (sessionEnd - end) / 1000;
  // An unknown time is passed on as null, because new Date(undefined) would be an invalid date.
  const clock = (time: number | undefined) => (
    <DisplayTime
      dateTime={time === undefined ? null : new Date(time)}
      timeFormat="TIME"
      showSeconds
      useUserPreference
      trackTimeZone={trackTimeZone}
    />
  );
  return (
    <section aria-label="Timing preview" className="flex flex-col gap-1 rounded-sm border border-line p-2">
      <h3 className="text-xs font-semibold text-muted">Timing preview</h3>
      {!times.every(notNullish) ? (
        <p className="text-muted">The plan has no lap time of its own for some of these laps.</p>
      ) : (
        <div className="flex flex-wrap gap-x-2 divide-x divide-line *:pr-2">
          <Figure label="Start" toolTip="Start time of the run" value={clock(start)} />
          <Figure label="Duration" toolTip="Run Duration" value={timeStringFromSeconds(duration)} />
          <Figure label="End" toolTip="End time of the run" value={clock(end)} />
          <Figure
            label="Left"
            toolTip="Session time left"
            value={left > 0 ? timeStringFromSeconds(left) : '00:00:00'}
          />
        </div>
      )}
      <div className="flex">
        <MissingReferences laps={laps} />
      </div>
    </section>
  );
}

const Figure = ({ label, toolTip, value }: { label: string; toolTip: string; value: ReactNode }) => (
  <CustomTooltipWrapper content={toolTip}>
    {label}: <strong className="text-strong">{value}</strong>
  </CustomTooltipWrapper>
);
