/*
 * Shows the expected lap time and fuel for each lap type as fields of the plan, with the event's
 * values as placeholders. The rows follow the lap type configuration, at first only for types that
 * have a value in the plan or the event. The copy buttons write the event's values into the plan,
 * after which they are the plan's own and no longer follow the event.
 */
import { useState } from 'react';
import { savePlan } from '../../../api/edits/run-plans.ts';
import type { LapTypeValues } from '../../../domain/lap-sequences.ts';
import { LapTypeIcon } from '../../../runs/lap-types/LapTypeIcon.tsx';
import { useLapTypeConfig } from '../../../runs/lap-types/useLapTypeConfig.ts';
import { IconButton } from '../../../ui/Button.tsx';
import { CustomTooltipWrapper } from '../../../ui/CustomTooltipWrapper.tsx';
import { GridStyledTable } from '../../../ui/grid/GridStyledTable.tsx';
import { ChevronDown, ChevronRight, Copy, Info } from '../../../ui/icons.ts';
import { eventFuelRequired, eventLapTimes, knownLapTypes } from '../data/run-plan.ts';
import { RunPlanField } from '../RunPlanField.tsx';
import { useIsEditable, useLatestRunPlanner, useRunPlannerContext } from '../RunPlannerContext.tsx';

/**
 * Both are names of plan fields: `copy` saves under them, and the inputs address one lap type as
 * the field name, a dot and the type.
 */
type Name = 'tLapExpected' | 'fuelRequired';

/**
 * Stands beside the heading while the plan knows no lap time at all. A single known time makes it
 * go, and fuel has no say in it.
 */
const REFERENCE = 'Using reference values from event';

/** What a lap of each type takes, in time and fuel. Where the plan says nothing, the event does. */
export function RunPlanLapInfoTable() {
  const raceSeriesID = useRunPlannerContext(({ raceSeriesID }) => raceSeriesID);
  const { lapTypeConfig } = useLapTypeConfig(raceSeriesID);
  const times = useRunPlannerContext(({ runPlan }) => runPlan?.tLapExpected);
  const fuel = useRunPlannerContext(({ runPlan }) => runPlan?.fuelRequired);
  const eventTimes = useRunPlannerContext(({ runPlan }) => eventLapTimes(runPlan));
  const eventFuel = useRunPlannerContext(({ runPlan }) => eventFuelRequired(runPlan));
  const isEditable = useIsEditable();
  // Gives the plan as it is at the moment of the press, not as it was at the last render.
  const latest = useLatestRunPlanner();
  const [showsAll, setShowsAll] = useState(false);

  // Takes over only what the event knows: with 92.5 for one type and null for another, just the
  // first is sent. A value that the plan already has for a copied type is replaced.
  const copy = (name: Name, values: LapTypeValues | null | undefined) => {
    const known = knownLapTypes(values);
    // An event without any known value causes no save at all.
    if (Object.keys(known).length) savePlan(latest().runPlan?._id ?? '', { [name]: known }).catch(() => {});
  };
  // Plan and event count alike here: a value in one of the four records is enough to show a type's
  // row.
  const sources = [times, fuel, eventTimes, eventFuel];
  // The test is for truth, so a type whose values are all 0 or empty appears only with all types
  // shown. A type that the configuration doesn't list gets no row, even if it has a value.
  const shown = [...lapTypeConfig].filter(([type]) => showsAll || sources.some((values) => values?.[type]));
  // A placeholder is only displayed, never saved: an empty field shows the event's figure, or 0
  // where the event has none, while the plan itself stays without a value.
  return (
    <GridStyledTable
      headerItems={[
        {
          label: (
            <span className="flex items-center gap-1">
              Lap Info
              {!Object.keys(knownLapTypes(times)).length && (
                <CustomTooltipWrapper content={REFERENCE}>
                  <Info size={12} role="img" aria-label={REFERENCE} />
                </CustomTooltipWrapper>
              )}
              <IconButton
                small
                icon={showsAll ? ChevronDown : ChevronRight}
                label="Show/Hide all the lap types"
                aria-expanded={showsAll}
                onClick={() => setShowsAll(!showsAll)}
              />
            </span>
          ),
        },
        {
          label: (
            <span className="flex items-center gap-1">
              Laptime
              <IconButton
                small
                icon={Copy}
                label="Copy lap time values from event"
                disabled={!isEditable}
                onClick={() => copy('tLapExpected', eventTimes)}
              />
            </span>
          ),
        },
        {
          label: (
            <span className="flex items-center gap-1">
              Fuel
              <IconButton
                small
                icon={Copy}
                label="Copy fuel consumption values from event"
                disabled={!isEditable}
                onClick={() => copy('fuelRequired', eventFuel)}
              />
            </span>
          ),
        },
      ]}
      rowKeys={shown.map(([type]) => type)}
      rowItems={shown.map(([type, entry]) => [
        {
          value: (
            <span className="flex items-center gap-2 whitespace-nowrap">
              <LapTypeIcon lapType={type} lapConfig={entry} /> {entry.name || type}
            </span>
          ),
        },
        {
          value: (
            <RunPlanField
              name={`tLapExpected.${type}`}
              aria-label={`Lap time ${type}`}
              type="time"
              placeholder={eventTimes?.[type] ?? 0}
              textAlign="right"
              tooltip="Please enter the laptime either in mm:ss.ttt or in seconds"
              className="w-20"
            />
          ),
          cellStyle: 'px-1',
        },
        {
          value: (
            <RunPlanField
              name={`fuelRequired.${type}`}
              aria-label={`Fuel ${type}`}
              type="number"
              unit="kg"
              placeholder={eventFuel?.[type] ?? 0}
              textAlign="right"
              className="w-18"
            />
          ),
          cellStyle: 'px-1',
        },
      ])}
    />
  );
}
