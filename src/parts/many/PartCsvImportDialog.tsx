import type { ColDef } from 'ag-grid-community';
import { useMemo, useState } from 'react';
import { useGetChassisSpecificationsByTypeQuery } from '../../api/generated/operations/GetChassisSpecificationsByType.ts';
import { useGetPartTypeUserEnumsForPartEditPageQuery } from '../../api/generated/operations/GetPartTypeUserEnumsForPartEditPage.ts';
import type { CreateOnePartInput } from '../../api/generated/types.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { StyledSelect } from '../../ui/older-form/StyledSelect.tsx';
import { ImportFromFileButton } from '../../ui/upload/ImportFromFileButton.tsx';
import { ChassisSpecOptions } from '../fields/ChassisSpecOptions.tsx';
import { PartStatusOptions } from '../fields/PartStatusOptions.tsx';
import { partTypeOptions } from '../fields/part-enums.ts';
import { ImportedPartsTable, type ImportedRow } from './ImportedPartsTable.tsx';
import { parsePartList } from './parsePartList.ts';
import { specificationOptions } from './specificationOptions.ts';
import { usePartImport } from './usePartImport.ts';

type Row = ImportedRow &
  Pick<CreateOnePartInput, 'partNumber' | 'manufacturerSerialNumber' | 'displayName'> & {
    specification?: string | null;
  };

interface List {
  parts: CreateOnePartInput[];
  specifications: { _id: string; name: string | null }[];
}
const noList: List = { parts: [], specifications: [] };

const columns: ColDef<Row>[] = [
  { field: 'partNumber', headerName: 'part Number', flex: 1 },
  { field: 'manufacturerSerialNumber', headerName: 'manufacturerSerialNumber', flex: 1 },
  { field: 'displayName', headerName: 'displayName', flex: 1 },
  { field: 'specification', headerName: 'specification', flex: 1 },
];

/** Creates a part from each line of a list. */
export function PartCsvImportDialog({ open, setOpen }: RowDialogProps) {
  const [chassisSpecID, setChassisSpecID] = useState('');
  const [statusID, setStatusID] = useState('');
  /** With the names that its specifications had when it was read. */
  const [list, setList] = useState(noList);
  const { importParts, isPending, refused, question } = usePartImport(() => setOpen(false));
  const { data: specifications } = useGetChassisSpecificationsByTypeQuery(
    { chassisSpecID },
    { enabled: !!chassisSpecID, select: specificationOptions },
  );
  const { data: partTypes } = useGetPartTypeUserEnumsForPartEditPageQuery(undefined, {
    select: (answer) => partTypeOptions(answer).map(({ label, value }) => ({ name: label, _id: value })),
  });
  const rows = useMemo(
    () =>
      list.parts.map(
        ({ reference, partNumber, manufacturerSerialNumber, displayName, specificationID }, place): Row => ({
          ...{ _id: String(place), reference: reference ?? '', isRefused: refused.has(reference) },
          ...{ partNumber, manufacturerSerialNumber, displayName },
          specification: list.specifications.find(({ _id }) => _id === specificationID)?.name,
        }),
      ),
    [list, refused],
  );
  const isReady = specifications && partTypes && statusID;
  // Without a reference nobody would find it again.
  const named = list.parts.filter(({ reference }) => reference);

  function read(text: string) {
    if (!isReady) return;
    const parts = parsePartList(text, { partTypes, specifications, userEnumPartStatusID: statusID });
    setList({ parts, specifications });
    if (!parts.some(({ reference }) => reference)) showErrorNotification('This file has no parts');
  }
  return (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      modalGrowHorizontal
      modalClassName="w-240"
      primaryButton
      isSaving={isPending}
      onConfirm={() => named.length > 0 && importParts(named)}
    >
      <div className="flex flex-col gap-2 text-left">
        <div className="flex items-center gap-2">
          Select csv file to import parts
          <ImportFromFileButton
            autoWidth
            disabled={!isReady}
            toolTip={isReady ? undefined : 'Select a chassis spec and a part status first'}
            onReaderLoad={({ target }) => read(String(target?.result ?? ''))}
          >
            Import Specs
          </ImportFromFileButton>
        </div>
        <div className="grid grid-cols-2 gap-2">
          <StyledSelect
            label="Select Chassis Spec"
            value={chassisSpecID}
            onChange={({ target }) => setChassisSpecID(target.value)}
          >
            <option value="" />
            <ChassisSpecOptions />
          </StyledSelect>
          <StyledSelect
            label="Select Part Status"
            value={statusID}
            onChange={({ target }) => setStatusID(target.value)}
          >
            <PartStatusOptions />
          </StyledSelect>
        </div>
        <ImportedPartsTable<Row> rows={rows} columns={columns} />
        {question}
      </div>
    </ModalConfirm>
  );
}
