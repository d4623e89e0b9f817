/*
 * Shows, for the layouts and kinds handed in, how many whole laps of each counted lap type the
 * run's starting amount allows. The amounts at the start and the run's own requirements come from
 * the run sheet, the standard requirements from the session's event. Both sets of requirements are
 * merged into one lookup by layout, and maxLapsForStart divides start by requirement for each
 * cell.
 */
import { useMemo } from 'react';
import { mergeLayoutConsumptions } from '../../domain/lap-consumption.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { LapTypeIcon } from '../../runs/lap-types/LapTypeIcon.tsx';
import { cn } from '../../ui/cn.ts';
import { consumptionOptions, isCounted, type LayoutTableProps, maxLapsForStart } from './consumptions.ts';
import { Group } from './Group.tsx';
import { narrowTable, rowName } from './narrow-table.ts';

/**
 * Takes effect only in a narrow container: odd header cells sit at the top of a taller row and
 * even ones at its bottom, so that long names of neighbours do not collide.
 */
const staggered = '@max-3xs:flex @max-3xs:h-9 @max-3xs:items-start @max-3xs:justify-center @max-3xs:even:items-end';

/** How many laps of a type the car can do with what it has at run start. */
export function MaxLapsTable({ lapTypeConfig, layouts, kinds }: LayoutTableProps) {
  const own = useRunSheetContext(({ runSheet }) => runSheet?.consumptions);
  const standard = useRunSheetContext(({ session }) => session?.event?.consumptions);
  // The keys are the `start` names in consumptionOptions, so a row finds its amount through its
  // kind. For fuelRequired that is mFuelRunStart: 30 kg at 2.4 kg a lap shows 12.
  const starts = {
    mFuelRunStart: useRunSheetContext(({ runSheet }) => runSheet?.mFuelRunStart),
    rSOCRunStart: useRunSheetContext(({ runSheet }) => runSheet?.rSOCRunStart),
    rEnergyRunStart: useRunSheetContext(({ runSheet }) => runSheet?.rEnergyRunStart),
  };
  const required = useMemo(
    () => mergeLayoutConsumptions({ consumptions: standard }, { consumptions: own }),
    [standard, own],
  );
  // Header and body both map over this one array, which keeps each number under its own lap type.
  const counted = [...lapTypeConfig].filter(([lapType]) => isCounted(lapType));
  // In a narrow block those of neighbours stand on two lines.
  const areLong = counted.some(([, { displayString }]) => (displayString?.length ?? 0) > 2);
  // Matters only where narrowTable turns the rows into grids. Row names span the full width there,
  // so only the lap types are counted as columns.
  const columns = { gridTemplateColumns: `repeat(${counted.length}, minmax(0, 40px))` };
  return (
    <Group title="Max. Laps">
      <table className={narrowTable}>
        <thead>
          <tr style={columns}>
            <td colSpan={kinds.length > 1 ? 2 : 1} className="@max-3xs:hidden" />
            {counted.map(([lapType, entry]) => (
              <th key={lapType} scope="col" className={cn('h-6 px-0.5 align-middle', areLong && staggered)}>
                <LapTypeIcon lapType={lapType} lapConfig={entry} showToolTip />
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {layouts.map((layout) =>
            kinds.map((kind, place) => (
              <tr key={layout._id + kind} className="h-6" style={columns}>
                {place === 0 && (
                  <th
                    scope="row"
                    rowSpan={kinds.length}
                    className={cn(rowName, 'pr-2 text-left align-top leading-6 font-normal')}
                  >
                    {layout.name}
                  </th>
                )}
                {kinds.length > 1 && (
                  <td className={cn(rowName, 'pr-2 text-muted')}>{consumptionOptions[kind].label}</td>
                )}
                {counted.map(([lapType]) => (
                  <td key={lapType} className="text-center font-medium text-strong">
                    {maxLapsForStart(
                      starts[consumptionOptions[kind].start],
                      required.get(layout._id)?.[kind][lapType],
                    ) ?? '-'}
                  </td>
                ))}
              </tr>
            )),
          )}
        </tbody>
      </table>
    </Group>
  );
}
