/*
 * Reads a csv text into parts, shows them in a table with their doubts, and creates them when the
 * user confirms. Choosing a chassis spec and a part status comes first, since the specifications
 * to compare with depend on the chassis and the status goes into each record. The parsed list is
 * the single source for the table rows, the doubt counts and the records to save. Changing a
 * choice later doesn't parse again: the list stays as it was read, and a note asks for a new
 * reading.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo, useState } from 'react';
import { useGetChassisSpecificationsByTypeQuery } from '../../api/generated/operations/GetChassisSpecificationsByType.ts';
import { useGetPartTypeUserEnumsForPartEditPageQuery } from '../../api/generated/operations/GetPartTypeUserEnumsForPartEditPage.ts';
import type { CreateOnePartInput } from '../../api/generated/types.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { ChassisSpecOptions } from '../fields/ChassisSpecOptions.tsx';
import { PartStatusOptions } from '../fields/PartStatusOptions.tsx';
import { partTypeOptions } from '../fields/part-enums.ts';
import { ImportedPartsTable, type ImportedRow } from './ImportedPartsTable.tsx';
import { ImportChoice, PartImportModal } from './PartImportModal.tsx';
import { PartImportSummary } from './PartImportSummary.tsx';
import { type Doubt, type ListedPart, parsePartList } from './parsePartList.ts';
import { specificationOptions } from './specificationOptions.ts';
import { usePartImport } from './usePartImport.ts';

/**
 * The doubts travel with the row, because the formatter and the cell rule of a column see nothing
 * but the row and its value.
 */
type Row = ImportedRow &
  Pick<CreateOnePartInput, 'partNumber' | 'manufacturerSerialNumber' | 'displayName'> &
  Pick<ListedPart, 'partType' | 'specification' | 'doubts'>;

interface List {
  parts: ListedPart[];
  /** For which chassis and with which status it was read. */
  choice: string;
}
const noList: List = { parts: [], choice: '' };

/** A name that may be unknown. */
const named = (field: 'partType' | 'specification', headerName: string): ColDef<Row> => ({
  field,
  headerName,
  flex: 1,
  // A doubted "disc" is shown as "disc" is unknown, in quotes, while a doubted empty value is
  // shown as missing. Without a doubt the value stands as it is.
  valueFormatter: ({ data, value }) => {
    if (!data?.doubts.includes(field)) return value ?? '';
    return value ? `"${value}" is unknown` : 'missing';
  },
  cellClassRules: { 'text-warning': ({ data }) => !!data?.doubts.includes(field) },
});

const columns: ColDef<Row>[] = [
  { field: 'partNumber', headerName: 'part Number', flex: 1 },
  { field: 'manufacturerSerialNumber', headerName: 'manufacturerSerialNumber', width: 220 },
  { field: 'displayName', headerName: 'displayName', flex: 1 },
  named('partType', 'part type'),
  named('specification', 'specification'),
];

/**
 * The order here is the order in the summary, whatever the order of the doubts in a part.
 */
const doubtTexts: [doubt: Doubt, text: string][] = [
  ['specification', 'without a known specification'],
  ['partType', 'of an unknown part type'],
  ['reference', 'left out for want of a reference'],
];

/** Creates a part from each line of a list. */
export function PartCsvImportDialog({ open, setOpen }: RowDialogProps) {
  const [chassisSpecID, setChassisSpecID] = useState('');
  const [statusID, setStatusID] = useState('');
  const [{ parts, choice: readFor }, setList] = useState(noList);
  // One text for both choices, so that a single comparison tells whether either has changed since
  // the file was read.
  const choice = `${chassisSpecID} ${statusID}`;
  const { importParts, refused, ...progress } = usePartImport(() => setOpen(false));
  // Without a chassis the query doesn't run, as an empty ID would name none.
  const { data: specifications } = useGetChassisSpecificationsByTypeQuery(
    { chassisSpecID },
    { enabled: !!chassisSpecID, select: specificationOptions },
  );
  const { data: partTypes } = useGetPartTypeUserEnumsForPartEditPageQuery(undefined, {
    // The parser takes types in the shape of the specifications, with name and _id, so the label
    // and value of the options are renamed.
    select: (answer) => partTypeOptions(answer).map(({ label, value }) => ({ name: label, _id: value })),
  });
  // The place serves as the ID, because references may be empty or come twice in a file. Rows
  // include the parts without a reference, which the records to save leave out.
  const rows = useMemo(
    () =>
      parts.map(({ record, ...names }, place): Row => {
        const { reference, partNumber, manufacturerSerialNumber, displayName } = record;
        return {
          _id: String(place),
          reference: reference ?? '',
          partNumber,
          manufacturerSerialNumber,
          displayName,
          ...names,
          isRefused: refused.has(reference),
          isDoubtful: names.doubts.length > 0,
        };
      }),
    [parts, refused],
  );
  // Empty lists count as loaded, so a chassis without specifications doesn't block reading. The
  // value is the last one tested and not a boolean.
  const isReady = specifications && partTypes && statusID;
  // Without a reference nobody would find it again.
  const records = parts.map(({ record }) => record).filter(({ reference }) => reference);

  // A part counts once under each of its doubts: one with an unknown type and an unknown
  // specification adds to two lines.
  const doubts = doubtTexts.map(
    ([doubt, text]) => [text, parts.filter(({ doubts }) => doubts.includes(doubt)).length] as const,
  );

  function read(text: string) {
    if (!isReady) return;
    const listed = parsePartList(text, { partTypes, specifications, userEnumPartStatusID: statusID });
    // The choice is stored together with the parts, so the two can't drift apart. The new list
    // replaces the former one even when it turns out to have no parts.
    setList({ parts: listed, choice });
    if (!listed.some(({ record }) => record.reference)) showErrorNotification('This file has no parts');
  }
  return (
    <PartImportModal
      {...progress}
      open={open}
      setOpen={setOpen}
      fileType="csv"
      readFile={read}
      obstacle={isReady ? undefined : 'Select a chassis spec and a part status first'}
      onSave={() => records.length > 0 && importParts(records)}
    >
      <div className="grid grid-cols-2 gap-2">
        <ImportChoice label="Select Chassis Spec" value={chassisSpecID} onChoose={setChassisSpecID}>
          <option value="" />
          <ChassisSpecOptions />
        </ImportChoice>
        <ImportChoice label="Select Part Status" value={statusID} onChoose={setStatusID}>
          <PartStatusOptions />
        </ImportChoice>
      </div>
      <PartImportSummary
        count={records.length}
        doubts={doubts}
        note={parts.length > 0 && readFor !== choice && 'Read the file again for what you have chosen now'}
      />
      <ImportedPartsTable<Row> rows={rows} columns={columns} />
    </PartImportModal>
  );
}
