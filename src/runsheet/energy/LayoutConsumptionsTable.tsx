/*
 * Shows and edits the consumption per lap for each layout, kind and lap type. `LapTypeRows`
 * arranges the grid and calls back for each cell and for the buttons of each layout. A cell saves
 * itself, whereas the two buttons fill a whole layout, from the previous run or from the event.
 * Both go through `useOverwriteConsumption`, which writes only values that differ and spares those
 * changed in the meantime.
 */
import { saveValue } from '../../api/edits/edits.ts';
import { isSame, pathOf, valueAt } from '../../api/edits/record-path.ts';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { useLatestRunSheet, useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';
import type { RunSheet } from '../../runs/data/run-sheet.ts';
import { IconButton } from '../../ui/Button.tsx';
import { Copy, Download } from '../../ui/icons.ts';
import {
  type Consumption,
  type ConsumptionKind,
  consumptionOptions,
  differences,
  findLayout,
  type LayoutTableProps,
  pathOfLayout,
  type TrackLayout,
} from './consumptions.ts';
import { Group } from './Group.tsx';
import { LapTypeRows } from './LapTypeRows.tsx';
import { usePreviousRun } from './useOtherRuns.ts';

/**
 * Given to both calls of `usePreviousRun`, so the marks in the cells and the copy button read the
 * same part of the previous run.
 */
const consumptionsOf = (runSheet: RunSheet | null) => runSheet?.consumptions;

/** What the car needs for a lap of each type, on each layout. */
export function LayoutConsumptionsTable(table: LayoutTableProps) {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  // Reduced to a boolean, as only the presence of a previous run matters for the button.
  const hasPrevious = useRunSheetContext(({ runSheet }) => !!runSheet?.prevRunSheetID);
  const { data: previous } = usePreviousRun(consumptionsOf);
  return (
    <Group title="Layout Consumptions" unit={table.kinds.includes('fuelRequired') ? 'kg' : undefined}>
      <LapTypeRows
        {...table}
        cell={(layout, kind, lapType) => (
          <LayoutConsumptionField
            layout={layout}
            kind={kind}
            lapType={lapType}
            previous={findLayout(previous, layout._id)}
          />
        )}
        actions={(layout) =>
          isEditable && (
            <>
              {hasPrevious && <CopyPreviousConsumptionButton layoutID={layout._id} />}
              <PullEventConsumptionButton layoutID={layout._id} />
            </>
          )
        }
      />
    </Group>
  );
}

interface LayoutConsumptionFieldProps {
  layout: TrackLayout;
  kind: ConsumptionKind;
  lapType: EnumLapType;
  /** What the run before has for this layout. */
  previous?: Consumption;
}

function LayoutConsumptionField({ layout, kind, lapType, previous }: LayoutConsumptionFieldProps) {
  // The value of this run. It is read here only to compare it, since the field below reads its own
  // by path.
  const own = useRunSheetContext(({ runSheet }) => findLayout(runSheet?.consumptions, layout._id)?.[kind]?.[lapType]);
  // The event's value is merely the placeholder. It isn't saved unless somebody pulls or types it.
  const standard = useRunSheetContext(
    ({ session }) => findLayout(session?.event?.consumptions, layout._id)?.[kind]?.[lapType],
  );
  // With 2.9 in the previous run and 3.1 here, the field is marked as changed, and also when this
  // run has no value. Without a number in the previous run there is no mark.
  const before = previous?.[kind]?.[lapType];
  const { label, field } = consumptionOptions[kind];
  return (
    <RunSheetField
      name={`${pathOfLayout(layout._id)}.${kind}.${lapType}`}
      {...field}
      hideUnits
      textAlign="right"
      placeholder={standard ?? 0}
      hasChanged={typeof before === 'number' && before !== own}
      aria-label={`${layout.name} ${label} ${lapType}`}
      className="w-12"
    />
  );
}

/** Takes over all values of a layout. Those that somebody has changed since the button was pressed stay. */
function useOverwriteConsumption(layoutID: string) {
  const latest = useLatestRunSheet();
  // `since` is the run sheet at the press of the button. Left out, it is taken at the call itself,
  // which suits a source that is already at hand.
  return (source: Parameters<typeof differences>[1], since = latest().runSheet) => {
    // Read again now, because the run sheet may have moved on while the source was being fetched.
    const { runSheet } = latest();
    if (!runSheet || !source) return;
    // Each value is saved on its own, so one that the server refuses doesn't hold back the others.
    for (const [path, value] of differences(findLayout(runSheet.consumptions, layoutID), source)) {
      const place = pathOf(`${pathOfLayout(layoutID)}.${path}`);
      // If a field held 2.9 at the press and somebody has since made it 3.0, the two differ and
      // 3.0 stays. If it still holds 2.9, the source's value is written.
      if (!isSame(valueAt(since, place), valueAt(runSheet, place))) continue;
      // What the server refuses shows with the other refused values.
      saveValue('UpdateRunsheetMutation', runSheet._id, place, value).catch(() => {});
    }
  };
}

function CopyPreviousConsumptionButton({ layoutID }: { layoutID: string }) {
  const { refetch } = usePreviousRun(consumptionsOf);
  const latest = useLatestRunSheet();
  const overwrite = useOverwriteConsumption(layoutID);
  async function copy() {
    // Must come before the `await`. Taken afterwards, it would already contain the changes that
    // are to be spared.
    const since = latest().runSheet;
    overwrite(findLayout((await refetch()).data, layoutID), since);
  }
  return <IconButton icon={Copy} label="Copy values from previous run" isBesideField onClick={copy} />;
}

function PullEventConsumptionButton({ layoutID }: { layoutID: string }) {
  // Undefined when the event has nothing for this layout, which disables the button. No fetch is
  // needed here, so `overwrite` goes without `since`.
  const standard = useRunSheetContext(({ session }) => findLayout(session?.event?.consumptions, layoutID));
  const overwrite = useOverwriteConsumption(layoutID);
  return (
    <IconButton
      icon={Download}
      label="Pull consumption values from the event. This will overwrite any existing values."
      isBesideField
      disabled={!standard}
      onClick={() => overwrite(standard)}
    />
  );
}
