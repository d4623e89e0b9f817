/*
 * Warns about laps that the plan can't calculate with and about lap types that the race series
 * doesn't define. The first check compares the laps with the lap times and fuel figures of the
 * plan and its event, and can be used by itself; the second adds a look into the lap type config.
 * Nothing is drawn where nothing is found.
 */
import { useLapTypeConfig } from '../../../runs/lap-types/useLapTypeConfig.ts';
import { CustomTooltipWrapper } from '../../../ui/CustomTooltipWrapper.tsx';
import { WarningMessage } from '../../../ui/WarningMessage.tsx';
import type { EditorLap } from '../../lap-sequence/lap-sequence.ts';
import { findMissingLapReferences } from '../data/findMissingLapReferences.ts';
import { eventFuelRequired, eventLapTimes } from '../data/run-plan.ts';
import { useRunPlannerContext } from '../RunPlannerContext.tsx';

/**
 * Spread into both warnings, so that they keep the same small size beside the laps.
 */
const look = {
  condensed: 'px-1.5 py-0',
  classNames: 'mx-0 shrink-0',
  textSize: 'text-xs',
  iconSize: 12,
  isFixed: true,
};

/** Lap types without a lap time or fuel: what is worked out from them comes out too low. */
export function MissingReferences({ laps: lapSequence }: { laps: readonly EditorLap[] }) {
  const tLapExpected = useRunPlannerContext(({ runPlan }) => runPlan?.tLapExpected);
  const fuelRequired = useRunPlannerContext(({ runPlan }) => runPlan?.fuelRequired);
  // These hooks stand inside an object literal but still run at each render in the same order.
  // They have to stay above the early return, as React doesn't allow hooks to be skipped.
  const event = {
    eventLapTimes: useRunPlannerContext(({ runPlan }) => eventLapTimes(runPlan)),
    eventFuelRequired: useRunPlannerContext(({ runPlan }) => eventFuelRequired(runPlan)),
  };
  const missing = findMissingLapReferences({ lapSequence, tLapExpected, fuelRequired, ...event });
  if (!missing) return null;
  return (
    <CustomTooltipWrapper content={missing.tooltip}>
      <WarningMessage level="yellow" text={missing.text} {...look} />
    </CustomTooltipWrapper>
  );
}

/** What may be wrong with the laps of a run. */
export function SequenceWarnings({ laps }: { laps: readonly EditorLap[] }) {
  const raceSeriesID = useRunPlannerContext(({ raceSeriesID }) => raceSeriesID);
  const { lapTypeConfig } = useLapTypeConfig(raceSeriesID);
  // An empty config can't tell which types exist, so it raises no warning, and laps without a type
  // are passed over. With A and B configured, [A, no type, C] is warned about because of C alone.
  const isUnknown = lapTypeConfig.size > 0 && laps.some(({ lapType }) => lapType && !lapTypeConfig.has(lapType));
  return (
    <>
      <MissingReferences laps={laps} />
      {isUnknown && (
        <WarningMessage
          text="Lap sequence contains laps that aren't defined in the race series lap type config or runsheet lap flag config"
          {...look}
        />
      )}
    </>
  );
}
