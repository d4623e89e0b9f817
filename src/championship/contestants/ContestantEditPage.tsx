/*
 * Assembles the edit page of one contestant. Its fields load the chassis, drivers, teams and
 * manufacturers to choose from by separate queries, while the contestant itself comes through
 * editPage. valuesOf narrows the loaded record to what the form edits, and the mutation gets those
 * values together with the id.
 */
import { fetcher } from '../../api/fetcher.ts';
import { useGetAllManufacturersQuery } from '../../api/generated/operations/GetAllManufacturers.ts';
import { useGetBasicChassisListQuery } from '../../api/generated/operations/GetBasicChassisList.ts';
import { useGetBasicPersonListQuery } from '../../api/generated/operations/GetBasicPersonList.ts';
import {
  GetContestantInfoDocument,
  useGetContestantInfoQuery,
} from '../../api/generated/operations/GetContestantInfo.ts';
import { useUpdateContestantMutation } from '../../api/generated/operations/UpdateContestant.ts';
import type {
  GetAllManufacturersQuery,
  GetBasicChassisListQuery,
  GetBasicPersonListQuery,
  GetContestantInfoQuery,
} from '../../api/generated/types.ts';
import { editPage } from '../../records/editPage.tsx';
import { RecordOptions } from '../../records/RecordOptions.tsx';
import { TreeFormRow } from '../../records/TreeFormRow.tsx';
import { ColorPickerFormField } from '../../ui/stateful-form/ColorPickerFormField.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useAllTeams } from '../master-data/useAllTeams.ts';

/**
 * Returning [] from flatMap drops null entries in the same step that builds the options. The
 * fallback uses || so that an empty reference, too, is replaced by the id; otherwise the option
 * would have no visible label.
 */
const chassisOf = ({ chassisAll }: GetBasicChassisListQuery) =>
  (chassisAll?.items ?? []).flatMap((one) => (one ? [{ label: one.reference || one._id, value: one._id }] : []));

/**
 * Only people whose role is DRIVER become options; others and null entries add nothing. A driver
 * without a name stays selectable with an empty label.
 */
const driversOf = ({ people }: GetBasicPersonListQuery) =>
  (people?.items ?? []).flatMap((one) => (one?.role === 'DRIVER' ? [{ label: one.name ?? '', value: one._id }] : []));

const manufacturersOf = ({ manufacturers }: GetAllManufacturersQuery) => manufacturers?.items;

function Fields() {
  // Until a query has its data, the options are undefined and are passed on like that; the other
  // inputs do not wait for them.
  const { data: chassis } = useGetBasicChassisListQuery(undefined, { select: chassisOf });
  const { data: drivers } = useGetBasicPersonListQuery(undefined, { select: driversOf });
  const { data: manufacturers } = useGetAllManufacturersQuery(undefined, { select: manufacturersOf });
  const { data: teams } = useAllTeams();
  return (
    <>
      <div className="grid grid-cols-3 gap-2">
        <InputFormField name="startNumber" label="Start Number" required />
        <InputFormField name="chassisNumber" label="Chassis Number" />
        <InputFormField name="class" label="Class" />
      </div>
      <TreeFormRow name="chassisIDs" label="Assign Chassis" data={chassis} />
      <TreeFormRow name="driverIDs" label="Assign Drivers" data={drivers} />
      <div className="grid grid-cols-2 gap-2">
        <InputFormField name="teamID" label="Team" as="select">
          <RecordOptions records={teams} />
        </InputFormField>
        <InputFormField name="manufacturerID" label="Manufacturer" as="select">
          <RecordOptions records={manufacturers} />
        </InputFormField>
      </div>
      <div className="flex items-center gap-6">
        <InputFormField name="hidden" label="Hidden from run sheet" as="checkbox" />
        <div className="shrink-0">
          <ColorPickerFormField name="color" label="Baseline Color:" />
        </div>
      </div>
    </>
  );
}

/**
 * Must list the same names as the inputs in Fields. An input added there without its value here
 * would not start with what is stored.
 */
const valuesOf = (contestant: NonNullable<GetContestantInfoQuery['contestant']>) => {
  const { startNumber, chassisNumber, chassisIDs, driverIDs, teamID, manufacturerID, hidden, color } = contestant;
  // class is a reserved word and cannot name a variable, so the value is held as group and put
  // back under its own key below.
  const { class: group } = contestant;
  return { startNumber, chassisNumber, class: group, chassisIDs, driverIDs, teamID, manufacturerID, hidden, color };
};

export const ContestantEditPage = editPage({
  title: 'Editing Contestant Info',
  missing: 'Contestant not found.',
  useRecord: (id) => useGetContestantInfoQuery({ id }, { select: ({ contestant }) => contestant }),
  // Reads the same document as the hook above, but outside of rendering; the second call is the
  // one that sends the request.
  read: async (id) => (await fetcher(GetContestantInfoDocument, { id })()).contestant,
  fields: <Fields />,
  values: valuesOf,
  useMutation: useUpdateContestantMutation,
  variables: (record, id) => ({ id, record }),
  done: 'Contestant updated',
  failed: 'Unable to update contestant',
  refresh: ['GetContestantInfo', 'GetContestantListForAdminPage', 'GetSeasonInfo'],
});
