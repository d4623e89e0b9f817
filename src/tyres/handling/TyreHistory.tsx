/*
 * Puts what was done to a tyre and the runs it was driven in, which come from two queries, into
 * one table in order of time. An entry row can be edited or deleted through the dialogs of
 * useRowDialogs, while a run row is for reading only. A new entry is written at once with nothing
 * but the tyre's id and gets its content later through the edit dialog. The two plot dialogs take
 * the same list of handlings as the table, but not the runs.
 */
import { useState } from 'react';
import { useAddTyreHandlingFromTyrePageMutation } from '../../api/generated/operations/AddTyreHandlingFromTyrePage.ts';
import { useGetRunSheetsForTyreQuery } from '../../api/generated/operations/GetRunSheetsForTyre.ts';
import { useRemoveTyreHandlingFromTyrePageMutation } from '../../api/generated/operations/RemoveTyreHandlingFromTyrePage.ts';
import type { TyreHistoryRunSheetVars } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { PlainButton } from '../../ui/form/PlainButton.tsx';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { Info, Pencil, Plus, Trash2 } from '../../ui/icons.ts';
import { type HandlingRow, TyreHandlingModal } from './TyreHandlingModal.tsx';
import { WearHistoryDialog, WeightHistoryDialog } from './TyreHistoryPlots.tsx';
import { historyOf, mileageText, picturesOf, runsIn, runText, summaryOf } from './tyre-history.ts';
import { useTyreHandlings } from './useTyreHandlings.ts';

/**
 * Adding and deleting share this list. The query for run sheets is not in it, since neither write
 * touches a run.
 */
const refresh = ['GetTyreHandlingsForTyrePage'] as const;

/**
 * Built once outside the component: created during a render, it would be a new component type each
 * time, and React would remount the dialog and lose its state.
 */
const DeleteHandling = deleteConfirmation<HandlingRow>({
  title: 'Delete tyre history entry',
  button: 'Delete',
  // Null files are not counted: for [a, null, b] the question speaks of 2 pictures, and without
  // files the second sentence is left out.
  question: ({ handling }) => {
    const pictures = picturesOf(handling).length;
    return (
      <>
        <p>Are you sure you wish to delete this entry?</p>
        {pictures > 0 && <p>The {pictures} attached pictures are deleted too.</p>}
      </>
    );
  },
  useMutation: useRemoveTyreHandlingFromTyrePageMutation,
  failed: 'Could not delete the tyre history entry',
  refresh,
});

/**
 * Stands in for the runs as long as their query has no data, so the handlings are listed without
 * waiting for it.
 */
const none: TyreHistoryRunSheetVars[] = [];

/** What was done to a tyre and the runs that it was driven in. */
export function TyreHistory({ tyreID }: { tyreID: string }) {
  const handlings = useTyreHandlings(tyreID);
  const { data } = useGetRunSheetsForTyreQuery({ tyreID });
  const mileageUnit = useMileageUnit() ?? 'KILOMETRES';
  // The button swallows a rejection of this call, as the message for a failure is handed over
  // here. Without that catch a failed write would also end as an unhandled rejection.
  const add = useWrite({
    useMutation: useAddTyreHandlingFromTyrePageMutation,
    failed: 'Unable to add an entry to the tyre history',
    refresh,
  });
  // One set of dialogs serves the whole table: a button hands over its row, and the dialogs are
  // rendered once below the table.
  const { onEdit, onDelete, dialogs } = useRowDialogs({
    EditModal: TyreHandlingModal,
    DeleteConfirmation: DeleteHandling,
  });
  // A single state for both plots, so at most one is open; undefined closes either.
  const [shownPlot, showPlot] = useState<'weight' | 'wear'>();
  const closePlot = () => showPlot(undefined);
  // A run with the tyre on two corners occurs twice here, which is why the row key of a run ends
  // in the index: its id alone would give two rows the same key.
  const entries = historyOf(handlings, data ? runsIn(data) : none);

  return (
    <section className="flex min-w-0 flex-col gap-2">
      <header className="flex flex-wrap items-center gap-2">
        <h2 className="mr-auto text-lg font-semibold text-strong">Tyre History</h2>
        <PlainButton
          faIcon={Plus}
          spacing="tight"
          skipBase
          className="w-fit"
          onClick={() => add({ mongoTyreId: tyreID }).catch(() => {})}
        >
          New Entry
        </PlainButton>
        <PlainButton spacing="tight" skipBase className="w-fit" onClick={() => showPlot('weight')}>
          Weight History
        </PlainButton>
        <PlainButton spacing="tight" skipBase className="w-fit" onClick={() => showPlot('wear')}>
          Wear History
        </PlainButton>
      </header>
      <GridStyledTable
        headerItems={[
          { label: 'Date', columnWidth: 'w-36' },
          { label: 'Description' },
          { label: 'Actions', columnWidth: 'w-24' },
        ]}
        rowKeys={entries.map(({ handling, run }, index) => handling?.id ?? `${run?._id} ${index}`)}
        rowItems={entries.map(({ time, handling, run }) => {
          const date = { value: <DisplayTime dateTime={time} />, cellStyle: 'whitespace-nowrap' };
          // A run has no buttons, so its mileage takes the third column instead. Returning here
          // also tells TypeScript that handling is set in the lines below.
          if (run)
            return [
              date,
              { value: runText(run) },
              { value: mileageText(run.mileage, mileageUnit), cellStyle: 'text-right whitespace-nowrap' },
            ];
          // The same object serves as the props of HandlingText and as the row that the dialogs
          // receive, so it has to keep the shape of HandlingRow.
          const row = { _id: handling.id ?? '', tyreID, handling };
          return [
            date,
            { value: <HandlingText {...row} /> },
            {
              value: (
                <span className="flex justify-end">
                  <IconButton icon={Pencil} label="Edit" onClick={() => onEdit?.(row)} />
                  <IconButton
                    icon={Trash2}
                    label="Delete"
                    className="enabled:hover:text-error"
                    onClick={() => onDelete?.(row)}
                  />
                </span>
              ),
            },
          ];
        })}
      />
      {!entries.length && <Empty text="Nothing noted yet" />}
      {dialogs}
      <WeightHistoryDialog open={shownPlot === 'weight'} close={closePlot} handlings={handlings} />
      <WearHistoryDialog open={shownPlot === 'wear'} close={closePlot} handlings={handlings} />
    </section>
  );
}

function HandlingText({ handling }: HandlingRow) {
  // With a description, the summary hides behind an icon; without one, it becomes the text of the
  // row. Measured wear and two pictures then read "Wear measured; 2 pictures".
  const summary = summaryOf(handling);
  // An empty description counts as none, just like null.
  if (!handling.description) return <i>{summary.join('; ')}</i>;
  return (
    <span className="flex items-center gap-1">
      {summary.length > 0 && (
        <CustomTooltipWrapper content={summary.join('\n')}>
          <Info size={14} aria-label={summary.join(', ')} className="text-muted" />
        </CustomTooltipWrapper>
      )}
      {handling.description}
    </span>
  );
}
