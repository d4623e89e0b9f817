/*
 * Shows the laps of a run in a block that folds: open it holds the whole table, closed just a line
 * of best values. The open part gathers the run sheet, two queries about its event, the lap types
 * and the reader's options into one memoised object. That object goes through context to the bars,
 * the table and its cells, so whatever needs it has to stay inside the provider. Changed options
 * are stored and also put into state, which builds a new object and redraws the table.
 */
import { memo, useMemo, useState } from 'react';
import { useGetEventInfoQuery } from '../../api/generated/operations/GetEventInfo.ts';
import { useGetReferenceLaptimesForLapTableQuery } from '../../api/generated/operations/GetReferenceLaptimesForLapTable.ts';
import { notNullish } from '../../domain/guards.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useLapTypeConfig } from '../../runs/lap-types/useLapTypeConfig.ts';
import { WideTable } from '../../ui/grid/WideTable.tsx';
import { NothingChosen } from '../blocks/NothingChosen.tsx';
import { RunSheetBlockContainer } from '../blocks/RunSheetBlockContainer.tsx';
import { RunSheetErrorBoundary } from '../blocks/RunSheetErrorBoundary.tsx';
import type { BlockViewProps } from '../blocks/run-sheet-style.ts';
import { BestValuesLine } from './BestValuesLine.tsx';
import { DraftBar } from './DraftBar.tsx';
import { LapsBelow } from './LapsBelow.tsx';
import { LapTable } from './LapTable.tsx';
import { LapTableContext, type LapTable as Table } from './LapTableContext.ts';
import { lapWriterOf } from './LapWriter.ts';
import { type LapTableOptions, readLapTableOptions, storeLapTableOption } from './lap-table-options.ts';
import { OptionsBar } from './OptionsBar.tsx';
import { useLapActions } from './RowActions.tsx';

type LapTableBlockViewProps = BlockViewProps<'LapTableBlock'>;

/** The laps of a run. */
export const LapTableBlockView = memo((props: LapTableBlockViewProps) => (
  <RunSheetErrorBoundary>
    <RunSheetBlockContainer title="Laps" defaultOpenState={props.block.defaultOpenState}>
      {(isOpen) => (isOpen ? <Laps {...props} /> : <BestValuesLine />)}
    </RunSheetBlockContainer>
  </RunSheetErrorBoundary>
));

/**
 * Stands in when no layout of the event tells its number of timing sectors.
 */
const USUAL_SECTORS = 3;

/**
 * An undefined lapManual counts as not manual, just like false, but the hint at the end tells them
 * apart: with undefined it doesn't suggest ticking "Manual".
 */
function Laps({ block, lapManual }: LapTableBlockViewProps) {
  const isManual = !!lapManual;
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id);
  // Without an event the id is an empty string, and both queries below stay disabled instead of
  // asking for it.
  const eventID = useRunSheetContext(({ runSheet }) => runSheet?.session?.eventID) ?? '';
  const ofSession = useRunSheetContext(({ runSheet }) => runSheet?.session?.event);
  const ownDensity = useRunSheetContext(({ runSheet }) => runSheet?.DFuel);
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const hasNoLaps = useRunSheetContext(({ laps }) => !laps.length);
  const { data } = useGetEventInfoQuery({ id: eventID }, { enabled: !!eventID });
  const references = useGetReferenceLaptimesForLapTableQuery({ eventID }, { enabled: !!eventID }).data;
  const { lapTypeConfig, isLoading } = useLapTypeConfig(ofSession?.season?.raceSeries?._id ?? null);
  // The reader is passed and not called, so the stored options are read once, on mount.
  const [options, setOptions] = useState(readLapTableOptions);
  // Takes just the options that change and merges them over the current ones, so the rest stay as
  // they are.
  const changeOption = (changed: LapTableOptions) => {
    storeLapTableOption(changed);
    setOptions((options) => ({ ...options, ...changed }));
  };
  // One writer is kept for as long as the run sheet stays the same, since a new one at each render
  // would also renew the context value and redraw all cells.
  const writer = useMemo(() => lapWriterOf(runSheetID ?? ''), [runSheetID]);
  const { actions, dialog } = useLapActions(runSheetID);
  const event = data?.event;

  // Whatever is added to this object must also join the dependencies, or the cells go on with an
  // old value.
  const table = useMemo<Table>(() => {
    // Layouts with 3 and 4 sectors give 4. With no layouts, or none that has a count, the maximum
    // is 0 and the usual 3 apply. A density of the run sheet itself goes before that of the event,
    // even if it is 0.
    const counts = (ofSession?.trackLayouts ?? []).map((layout) => layout?.NSectorsTiming ?? 0);
    return {
      runSheetID,
      block,
      options,
      isManual,
      isEditable,
      writer,
      actions,
      lapTypeConfig,
      isLapTypeConfigLoading: isLoading,
      referenceLaptimes: references?.event?.referenceLaptimes,
      trackLayouts: event?.trackLayouts?.filter(notNullish) ?? [],
      trackTimeZone: event?.track?.timeZone,
      sectorCount: Math.max(0, ...counts) || USUAL_SECTORS,
      density: ownDensity ?? ofSession?.DFuel,
    };
  }, [
    runSheetID,
    block,
    options,
    isManual,
    isEditable,
    writer,
    actions,
    lapTypeConfig,
    isLoading,
    references,
    event,
    ofSession,
    ownDensity,
  ]);
  // Drafting needs manual laps, an editable sheet and its id. The hint about missing laps is for
  // the opposite case, where they come from the timing.
  return (
    <LapTableContext value={table}>
      <OptionsBar options={options} changeOption={changeOption} hasKpis={!!block.lapKPIs?.length} />
      {isManual && isEditable && runSheetID && <DraftBar runSheetID={runSheetID} />}
      {block.lapColumns?.length ? (
        <>
          <WideTable className="data-wide:bg-surface">
            <LapTable event={event} />
          </WideTable>
          <LapsBelow />
        </>
      ) : (
        <NothingChosen what="columns" />
      )}
      {hasNoLaps && !isManual && isEditable && runSheetID && (
        <p className="px-2 py-1 text-muted print:hidden">
          No laps yet. They come from the timing
          {lapManual === undefined ? '.' : ', or tick "Manual" above to type them in.'}
        </p>
      )}
      {dialog}
    </LapTableContext>
  );
}
