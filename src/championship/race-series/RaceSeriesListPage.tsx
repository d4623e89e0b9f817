/*
 * Builds the admin table of race series, with an add modal and a delete confirmation plugged into
 * one listPage configuration. Rows come from useAllRaceSeriesQuery, which reads
 * GetBasicRaceSeriesList; adding and deleting both name that query for refresh, so the table can
 * pick up the change. The name and the season count lead to the seasons of a series, while editing
 * has a path of its own.
 */
import { useAddRaceSeriesMutation } from '../../api/generated/operations/AddRaceSeries.ts';
import { useGetRaceSeriesInfoQuery } from '../../api/generated/operations/GetRaceSeriesInfo.ts';
import { useRemoveRaceSeriesMutation } from '../../api/generated/operations/RemoveRaceSeries.ts';
import { returnPath, seasonsPaths } from '../../frame/base/paths.ts';
import { DeleteQuestion } from '../../records/DeleteQuestion.tsx';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { formModal } from '../../records/formModal.tsx';
import { listPage } from '../../records/listPage.tsx';
import { namesOf } from '../../records/namesOf.ts';
import { linkColumn } from '../../records/RecordTable.tsx';
import { emptyAsNull } from '../../records/write.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { BreadCrumbs } from '../BreadCrumbs.tsx';
import { type RaceSeriesRow, useAllRaceSeriesQuery } from './useAllRaceSeriesQuery.ts';

const editPath = returnPath('/admin/event-manager/race-series/:raceSeriesId/edit');
/**
 * Shared by both link columns, so the name and the season count lead to the same place.
 */
const pathOfSeasons = ({ _id }: RaceSeriesRow) => seasonsPaths.getIndexPath({ raceSeriesId: _id });

/**
 * The sorting index starts as null because it is a number that may stay unset; just the two texts
 * are required.
 */
const AddRaceSeriesModal = formModal({
  title: 'Add Race Series',
  initialValues: { name: '', shortName: '', sortingIndex: null as number | null },
  fields: (
    <>
      <InputFormField name="name" label="Name" required />
      <InputFormField name="shortName" label="Short Name" required />
      <InputFormField name="sortingIndex" label="Sorting Index" as="number" />
    </>
  ),
  useMutation: useAddRaceSeriesMutation,
  variables: (values) => ({ record: emptyAsNull(values) }),
  done: 'Race Series created',
  failed: 'Unable to create race series',
  refresh: ['GetBasicRaceSeriesList'],
});

const DeleteRaceSeriesConfirmation = deleteConfirmation<RaceSeriesRow>({
  title: 'Delete Race Series Confirmation',
  button: 'Delete Race Series',
  // The double negation makes the heading false, not 0, for a series without seasons. With two
  // seasonIDs the warning is passed.
  question: ({ name, seasonIDs }) => (
    <DeleteQuestion
      what="race series"
      name={name}
      heading={!!seasonIDs?.length && 'THIS RACE SERIES CONTAINS SEASONS'}
    />
  ),
  children: {
    word: 'seasons',
    // The question above needs just the row's seasonIDs; the names to show come from a second
    // query, by the id of the series.
    useNames: (id) => useGetRaceSeriesInfoQuery({ id }, { select: ({ raceSeries }) => namesOf(raceSeries?.seasons) }),
  },
  useMutation: useRemoveRaceSeriesMutation,
  done: 'Race Series deleted',
  failed: 'Unable to delete race series',
  refresh: ['GetBasicRaceSeriesList'],
});

export const RaceSeriesListPage = listPage<RaceSeriesRow>({
  title: 'Events Manager',
  header: <BreadCrumbs />,
  tableTitle: 'Click on an entry in the table to edit seasons',
  useRows: useAllRaceSeriesQuery,
  columns: [
    linkColumn(pathOfSeasons, { field: 'name', flex: 2 }),
    { field: 'sortingIndex', flex: 1 },
    linkColumn(pathOfSeasons, {
      headerName: 'Seasons',
      // A missing list counts as 0, so the cell shows a number in either case.
      valueGetter: ({ data }) => data?.seasonIDs?.length ?? 0,
      flex: 1,
    }),
  ],
  copiesID: true,
  addText: 'Add Race Series',
  emptyText: 'No race series yet',
  AddModal: AddRaceSeriesModal,
  editPath: ({ _id }) => editPath({ raceSeriesId: _id }),
  DeleteConfirmation: DeleteRaceSeriesConfirmation,
});
