/*
 * Lists the seasons of the race series named in the path, with links to their events and dialogs
 * to add, edit and delete. One query feeds both the breadcrumbs and the table rows. The table's
 * configuration depends on the series, because the paths of a season contain both IDs. Deleting
 * refreshes the series' details and the list of all series, which shows season counts.
 */
import { useMemo } from 'react';
import { useParams } from 'react-router';
import { useGetRaceSeriesInfoQuery } from '../../api/generated/operations/GetRaceSeriesInfo.ts';
import { useGetSeasonInfoQuery } from '../../api/generated/operations/GetSeasonInfo.ts';
import { useRemoveSeasonMutation } from '../../api/generated/operations/RemoveSeason.ts';
import type { GetRaceSeriesInfoQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { sortByName } from '../../domain/sorting.ts';
import { seasonPaths } from '../../frame/base/paths.ts';
import { DeleteQuestion } from '../../records/DeleteQuestion.tsx';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { RecordPage } from '../../records/listPage.tsx';
import { namesOf } from '../../records/namesOf.ts';
import { linkColumn, type RecordList, RecordTable } from '../../records/RecordTable.tsx';
import { BreadCrumbs } from '../BreadCrumbs.tsx';
import { AddSeasonModal } from './AddSeasonModal.tsx';

type RaceSeries = NonNullable<GetRaceSeriesInfoQuery['raceSeries']>;
/**
 * Strips null from the list and from its entries; seasonsOf does the same at run time, so the rows
 * fit this type.
 */
type Season = NonNullable<NonNullable<RaceSeries['seasons']>[number]>;

const DeleteSeasonConfirmation = deleteConfirmation<Season>({
  title: 'Delete Season Confirmation',
  button: 'Delete Season',
  // The row's eventIDs decide whether the warning appears: three events give the text, none give
  // false.
  question: ({ name, eventIDs }) => (
    <DeleteQuestion
      what="season"
      name={name}
      quote={'"'}
      heading={!!eventIDs?.length && 'THIS SEASON CONTAINS EVENTS'}
    />
  ),
  children: {
    word: 'events',
    // Event names are not taken from the row but from a query for this one season.
    useNames: (id) => useGetSeasonInfoQuery({ id }, { select: ({ season }) => namesOf(season?.events) }),
  },
  useMutation: useRemoveSeasonMutation,
  done: 'Season deleted',
  failed: 'Unable to delete season',
  refresh: ['GetRaceSeriesInfo', 'GetBasicRaceSeriesList'],
});

/** A season's page lies below that of its series. */
const listOf = (raceSeriesId: string): RecordList<Season> => {
  // Used by both link columns, so the name and the event count open the same page.
  const pathOf = ({ _id }: Season) => seasonPaths.getIndexPath({ raceSeriesId, seasonId: _id });
  return {
    tableTitle: 'Click on an entry in the table to edit events',
    columns: [
      linkColumn(pathOf, { field: 'name', flex: 2 }),
      linkColumn(pathOf, { headerName: 'Events', valueGetter: ({ data }) => data?.eventIDs?.length ?? 0, flex: 1 }),
    ],
    copiesID: true,
    addText: 'Add Season',
    emptyText: 'No seasons yet',
    AddModal: AddSeasonModal,
    editPath: ({ _id }) => seasonPaths.getEditPath({ raceSeriesId, seasonId: _id }),
    DeleteConfirmation: DeleteSeasonConfirmation,
  };
};

/**
 * The series is passed along for the breadcrumbs. Sorting works in place, but on the new array
 * that filter returns, so the query's own answer keeps its order.
 */
const seasonsOf = ({ raceSeries }: GetRaceSeriesInfoQuery) => ({
  raceSeries,
  seasons: (raceSeries?.seasons ?? []).filter(notNullish).sort(sortByName),
});

export function SeasonsPage() {
  const { raceSeriesId: id = '' } = useParams();
  const { data, isLoading, error } = useGetRaceSeriesInfoQuery({ id }, { enabled: !!id, select: seasonsOf });
  // Keeps the same columns and callbacks between renders; they are rebuilt when the path names
  // another series.
  const list = useMemo(() => listOf(id), [id]);
  // Has to stand below the hooks, which React needs in the same order on each render. The query is
  // switched off in this case too.
  if (!id) return null;
  return (
    <RecordPage title="Seasons" header={<BreadCrumbs raceSeries={data?.raceSeries} />}>
      <RecordTable {...list} rows={{ data: data?.seasons, isLoading, error }} />
    </RecordPage>
  );
}
