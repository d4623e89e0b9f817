/*
 * Lists the values that each tracking source has recorded for one chassis assembly and lets the
 * manual ones be edited. Records carry the values with just an alias ID; names and types of the
 * aliases come from the chassis specification and are joined by that ID. The edit button hands a
 * complete row to the dialog, which saves it and refreshes the queries that depend on it.
 */
import { useUpdateTrackingSourceSourceValueInAssemblyMutation } from '../../api/generated/operations/UpdateTrackingSourceSourceValueInAssembly.ts';
import type { ChassisAssemblyVarsForAssemblyPage } from '../../api/generated/types.ts';
import { type Refresh, useWrite } from '../../api/useWrite.ts';
import { present } from '../../domain/guards.ts';
import { isDistance } from '../../domain/is-distance.ts';
import { type Tracked, trackedFormat, trackedText } from '../../domain/tracked-value.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { useRowDialog } from '../../records/useRowDialogs.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { Pencil } from '../../ui/icons.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { trackingQueries } from '../tracking/tracking-records.ts';

/**
 * The type of one entry, taken from the generated query type. The outer step removes null entries,
 * the inner one a null list.
 */
type SourceRecord = NonNullable<NonNullable<ChassisAssemblyVarsForAssemblyPage['trackingSourceRecords']>[number]>;

interface Source {
  sources: readonly ({ _id: string | null; aliasString: string | null; aliasType: string | null } | null)[] | null;
}

/**
 * What the dialog needs to know of a row: two IDs to save by, and the rest for title, starting
 * value and unit.
 */
interface SourceValue {
  assemblyID: string;
  trackingSourceAliasID: string;
  aliasString: string;
  value: number | null;
  trackingSource: Tracked;
}

/**
 * Includes the tracking queries, because what is typed here also changes what they show. The
 * satisfies check rejects names that Refresh doesn't allow, yet keeps the literal types.
 */
export const valueQueries = [
  'GetTrackingSourceRecordsOnChassisAssemblyForAssemblyPage',
  ...trackingQueries,
] as const satisfies Refresh;

function EditTrackingSourceValueModal({ open, setOpen, row }: RowDialogProps<SourceValue>) {
  // The tracking source decides the unit typed in and the lower bound: distances start at 0, other
  // values may be negative.
  const { assemblyID, trackingSourceAliasID, aliasString, value, trackingSource } = row;
  const save = useWrite({
    useMutation: useUpdateTrackingSourceSourceValueInAssemblyMutation,
    failed: 'Unable to save the value',
    refresh: valueQueries,
  });
  return (
    <ModalForm
      title={`Edit Value for ${aliasString}`}
      open={open}
      setOpen={setOpen}
      initialValues={{ value }}
      onSubmit={async ({ value }) => {
        // An emptied field is saved as null, which clears the value. Testing the type instead of
        // truthiness keeps a typed 0.
        await save({ assemblyID, trackingSourceAliasID, value: typeof value === 'number' ? value : null });
        setOpen(false);
      }}
    >
      <InputFormField
        as="number"
        step="any"
        name="value"
        label="Value"
        autoFocus
        typedUnit={trackedFormat(trackingSource).typedUnit}
        min={isDistance(trackingSource) ? 0 : undefined}
      />
    </ModalForm>
  );
}

interface TrackingSourceValuesTableProps {
  chassisAssemblyID: string;
  records: readonly SourceRecord[];
  /** Those of the chassis specification, which name the aliases. */
  sources: readonly Source[];
}

/** What each source says of this car's run. Values that no service measures are typed here. */
export function TrackingSourceValuesTable({ chassisAssemblyID, records, sources }: TrackingSourceValuesTableProps) {
  const [onEdit, dialog] = useRowDialog<SourceValue>(EditTrackingSourceValueModal);
  // Aliases of all sources by ID, so each value finds its name without a search. If an ID occurs
  // twice, the later alias wins.
  const aliases = new Map(sources.flatMap((source) => present(source.sources)).map((alias) => [alias._id, alias]));
  // One row for each value, not for each record: records with two and three values give five rows.
  const rows = records.flatMap(({ trackingSource, sources: values }) =>
    present(values).map(({ trackingSourceAliasID: id, value }) => {
      // An unknown ID gives an empty name and no type, and so no edit button. The default covers
      // undefined but not null, which is why the name gets another fallback when it is handed to
      // the dialog.
      const { aliasString = '', aliasType } = aliases.get(id) ?? {};
      const edited = { assemblyID: chassisAssemblyID, trackingSourceAliasID: id ?? '', value };
      return [
        { value: trackingSource?.name },
        { value: aliasString },
        { value: trackedText(value, trackingSource ?? {}), cellStyle: 'tabular-nums' },
        {
          value: aliasType === 'Manual' && (
            <IconButton
              icon={Pencil}
              small
              label="Edit value"
              onClick={() =>
                onEdit?.({ ...edited, trackingSource: trackingSource ?? {}, aliasString: aliasString ?? '' })
              }
            />
          ),
        },
      ];
    }),
  );
  return (
    <>
      <GridStyledTable
        tableTitle="Chassis Assembly Values:"
        headerItems={['Source Name', 'Alias Name', 'Value', 'Actions'].map((label) => ({ label }))}
        rowItems={rows}
      />
      {dialog}
    </>
  );
}
