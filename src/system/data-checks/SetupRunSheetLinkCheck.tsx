/*
 * Shows all car setups beside the run each belongs to, and offers two repairs: to take over the
 * title derived from the run, and to remove a setup whose run names another one. `itemsOf` drops
 * empty entries and puts the left-over setups on top, since false sorts before true. `isLeftOver`
 * decides both that order and whether the removal is offered, so the two can't disagree. The
 * repairs are run by `repair` from `useRepairs`, which also has the list read again.
 */
import type { ColDef } from 'ag-grid-community';
import { sortBy } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { useGetInconsitentCarSetupsForDataCheckPageQuery } from '../../api/generated/operations/GetInconsitentCarSetupsForDataCheckPage.ts';
import { RemoveCarSetupDocument } from '../../api/generated/operations/RemoveCarSetup.ts';
import { UpdateCarSetupDocument } from '../../api/generated/operations/UpdateCarSetup.ts';
import type { GetInconsitentCarSetupsForDataCheckPageQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { returnRunNameFromRunSheet } from '../../domain/names.ts';
import { actionColumn, CheckTable } from './CheckTable.tsx';
import { useRepairs } from './useRepairs.tsx';

type Setup = NonNullable<
  NonNullable<NonNullable<GetInconsitentCarSetupsForDataCheckPageQuery['carSetups']>['items']>[number]
>;

/** The run has another setup: this one is left over. */
const isLeftOver = ({ _id, runSheet }: Setup) => !!runSheet?.setupID && runSheet.setupID !== _id;

/** Those with something to mend first. */
const itemsOf = ({ carSetups }: GetInconsitentCarSetupsForDataCheckPageQuery) =>
  sortBy((carSetups?.items ?? []).filter(notNullish), [(setup) => !isLeftOver(setup)]);

/**
 * The empty string for a setup without a run matters below: it keeps "Change Name" from being
 * offered.
 */
const runName = ({ runSheet }: Setup) => (runSheet ? returnRunNameFromRunSheet(runSheet) : '');

const columns: ColDef<Setup>[] = [
  { headerName: 'Setup ID', field: '_id', width: 210 },
  { headerName: 'Setup Titel', field: 'title', minWidth: 160, flex: 1 },
  { headerName: 'Auto Title', minWidth: 240, flex: 2, valueGetter: ({ data }) => data && runName(data) },
  actionColumn(
    'Fix?',
    (setup: Setup) => {
      // The derived name serves as the new title, the tooltip and the condition for the button, so
      // what is shown is what gets written.
      const title = runName(setup);
      // Prepared for each row, even where no button follows. Nothing is sent before `send` is
      // called.
      const rename = fetcher(UpdateCarSetupDocument, { id: setup._id, record: { title } });
      return title ? [{ label: 'Change Name', toolTip: title, name: setup.title ?? '', send: rename }] : [];
    },
    120,
  ),
  { headerName: 'RunSheetID in Setup', field: 'runSheetID', width: 210 },
  {
    headerName: 'Setup ID in Runsheet',
    width: 210,
    valueGetter: ({ data }) => data?.runSheet?.setupID,
    // Green means that run and setup name each other. A setup without a run stays plain, as
    // undefined never equals its id.
    cellClass: ({ data }) => (data?.runSheet?.setupID === data?._id ? 'text-success' : ''),
  },
  actionColumn('Fix Name', (setup: Setup) => {
    const { _id: id, title } = setup;
    const remove = fetcher(RemoveCarSetupDocument, { id });
    // For setup s1 the removal is offered if its run names s2, but not if the run names s1 or no
    // setup at all. `deletes` makes the table ask before it sends.
    return isLeftOver(setup) ? [{ label: 'Remove Setup', deletes: true, name: title ?? '', send: remove }] : [];
  }),
];

export function SetupRunSheetLinkCheck() {
  const { data, isError } = useGetInconsitentCarSetupsForDataCheckPageQuery(undefined, { select: itemsOf });
  const { repair, report } = useRepairs();
  return (
    <>
      <h2 className="text-md font-semibold text-strong">Check car setup</h2>
      {report}
      <CheckTable rows={data} isError={isError} columns={columns} empty="There is no car setup" repair={repair} />
    </>
  );
}
