/*
 * Builds the edit page of one drive file by giving editPage the functions to read the record, turn
 * it into form values, check them and turn them into the variables of the mutation. The data field
 * makes a round trip: dataText writes it as JSON text, jsonFault checks what was typed, and
 * variables parses it back. The field names in DriveFileFields are the keys that values returns.
 */
import { fetcher } from '../../api/fetcher.ts';
import { EnumSimulationDriveFileStatus } from '../../api/generated/enumerations/EnumSimulationDriveFileStatus.ts';
import { useGetEventsForDriveFileTreeViewQuery } from '../../api/generated/operations/GetEventsForDriveFileTreeView.ts';
import {
  GetSimulationDriveFileDocument,
  useGetSimulationDriveFileQuery,
} from '../../api/generated/operations/GetSimulationDriveFile.ts';
import { useGetUserEnumSimulationDriveFileTypeQuery } from '../../api/generated/operations/GetUserEnumSimulationDriveFileType.ts';
import { useUpdateSimulationDriveFileMutation } from '../../api/generated/operations/UpdateSimulationDriveFile.ts';
import { notNullish, present } from '../../domain/guards.ts';
import { cleanUnionType } from '../../domain/records.ts';
import { editPage } from '../../records/editPage.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { dataText, jsonFault } from './drive-file-data.ts';

/**
 * An item without a name gives a blank option that still carries its ID.
 */
const options = (list: readonly { _id: string; name?: string | null }[]) =>
  list.map(({ _id, name }) => (
    <option key={_id} value={_id}>
      {name}
    </option>
  ));

/**
 * Both lists come from queries of their own, and rendering doesn't wait for them, so the fields
 * can be there before their options.
 */
function DriveFileFields() {
  const events = useGetEventsForDriveFileTreeViewQuery().data?.events?.items;
  const types = useGetUserEnumSimulationDriveFileTypeQuery().data?.userEnums?.items;
  return (
    <>
      <InputFormField name="name" label="Name" required />
      <InputFormField name="status" label="Status" as="select" required>
        <option value="" />
        {Object.values(EnumSimulationDriveFileStatus).map((status) => (
          <option key={status}>{status}</option>
        ))}
      </InputFormField>
      <InputFormField name="eventID" label="Event" as="select">
        <option value="" />
        {options(present(events))}
      </InputFormField>
      <InputFormField name="userEnumTypeID" label="Type" as="select">
        <option value="" />
        {options(present(types).map(cleanUnionType).filter(notNullish) as { _id: string }[])}
      </InputFormField>
      <InputFormField name="data" label="Data" as="textarea" rows={10} />
    </>
  );
}

/** What simulations of a team's own are told to drive */
export const DriveFileEditPage = editPage({
  title: 'Edit Simulation Drive File',
  // Without an ID the query stays idle.
  useRecord: (id) =>
    useGetSimulationDriveFileQuery({ id }, { enabled: !!id, select: (answer) => answer.simulationDriveFile }),
  // Uses the fetcher instead of the hook, so the record can be awaited outside of rendering. The
  // fetcher returns a function, hence the second call.
  read: async (id) => (await fetcher(GetSimulationDriveFileDocument, { id })()).simulationDriveFile,
  missing: 'Simulation drive file not found.',
  fields: <DriveFileFields />,
  values: ({ data, eventID, name, status, userEnumTypeID }) => ({
    name,
    status,
    eventID,
    userEnumTypeID,
    data: dataText(data),
  }),
  // The fault is keyed by the name of the field it belongs to; undefined means that the values may
  // be sent.
  validate: ({ data }) => {
    const fault = jsonFault(data);
    return fault ? { data: fault } : undefined;
  },
  useMutation: useUpdateSimulationDriveFileMutation,
  // JSON.parse throws on broken text, so this relies on validate having passed. If data is no
  // string, the key is left out of the record, as spreading false adds nothing. A record with null
  // data shows the text null, which is parsed back to null.
  variables: ({ data, ...changes }, id) => ({
    id,
    record: { ...changes, ...(typeof data === 'string' && { data: JSON.parse(data) }) },
  }),
  done: 'Simulation Drive File updated',
  failed: 'Unable to update Simulation Drive File',
  refresh: ['GetSimulationDriveFiles', 'GetSimulationDriveFile'],
  className: 'max-w-200',
});
