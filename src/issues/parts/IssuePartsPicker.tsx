/*
 * Shows a table of parts in which one can be ticked for an issue. The filter state lives here and
 * is changed by PartsFilterBar; on each render it is split into the two forms in which the table's
 * query takes it. With a run sheet, the chassis specification of its setup is fetched first and
 * narrows the parts further. The choice itself belongs to the caller, who gets it through onChoose
 * and passes it back as partID.
 */
import { useMemo, useState } from 'react';
import { GetDataOverviewPartsDocument } from '../../api/generated/operations/GetDataOverviewParts.ts';
import { useGetRunSheetChassisSpecIdQuery } from '../../api/generated/operations/GetRunSheetChassisSpecId.ts';
import type { PartOverviewItem as Part } from '../../api/generated/types.ts';
import { DataState } from '../../ui/DataState.tsx';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { TableWrapper2 } from '../../ui/grid/TableWrapper2.tsx';
import { CheckBox } from '../../ui/StyledCheckBox.tsx';
import { type PartsFilter, PartsFilterBar } from './PartsFilterBar.tsx';

interface IssuePartsPickerProps {
  /** Offers only parts that fit its car. */
  runSheetID?: string | null;
  /** The chosen part. */
  partID?: string | null;
  /**
   * Gets undefined when the box of the part already chosen is clicked again, which takes the
   * choice back.
   */
  onChoose: (partID: string | undefined) => void;
  onlyActive?: boolean;
  /** A CSS height. */
  height: string;
}

/** Chooses the part that an issue is about. */
export function IssuePartsPicker({ runSheetID, partID, onChoose, onlyActive, height }: IssuePartsPickerProps) {
  // The empty id only satisfies the type: without a run sheet the query is disabled and never sent
  // with it.
  const { data, isError } = useGetRunSheetChassisSpecIdQuery({ id: runSheetID ?? '' }, { enabled: !!runSheetID });
  // onlyActive is read just once here, for the initial state; changing the prop later leaves the
  // filter as it is. When it is false or missing, the spread adds nothing.
  const [filter, setFilter] = useState<PartsFilter>({
    hideDummyParts: true,
    ...(onlyActive && { userEnumPartStatusActive: true }),
  });
  // The columns close over partID and onChoose, so both must be dependencies, or the boxes would
  // show an old choice. A caller that passes a new onChoose on each render has the columns rebuilt
  // each time.
  const columns = useMemo(
    () => [
      <CellWrapper<Part> key="reference" field="reference" sort="REFERENCE">
        {({ reference }) => reference}
      </CellWrapper>,
      <CellWrapper<Part> key="number" field="partNumber" title="Part #">
        {({ partNumber }) => partNumber}
      </CellWrapper>,
      <CellWrapper<Part> key="status" field="partStatus" title="Status">
        {({ partStatus }) => partStatus?.userEnumPartStatus?.name}
      </CellWrapper>,
      <CellWrapper<Part> key="active" field="active" width={70} flex={0}>
        {({ partStatus }) => (
          <CheckBox aria-label="Active" disabled readOnly checked={!!partStatus?.userEnumPartStatus?.active} />
        )}
      </CellWrapper>,
      <CellWrapper<Part> key="type" field="userEnumPartType" title="Type">
        {({ userEnumPartType }) => userEnumPartType?.name}
      </CellWrapper>,
      <CellWrapper<Part> key="serial" field="manufacturerSerialNumber" title="Manufacturer Serial">
        {({ manufacturerSerialNumber }) => manufacturerSerialNumber}
      </CellWrapper>,
      <CellWrapper<Part> key="assign" field="assign" title="Assign to Issue" width={120} flex={0}>
        {({ _id, reference }) => (
          <CheckBox
            aria-label={`Choose ${reference}`}
            checked={partID === _id}
            onChange={() => onChoose(partID === _id ? undefined : _id)}
          />
        )}
      </CellWrapper>,
    ],
    [partID, onChoose],
  );
  // The table waits for the run sheet, since without its chassisSpecID it would first ask for
  // parts of all cars. Without a runSheetID there is nothing to wait for.
  if (runSheetID && !data) return <DataState data={data} isError={isError} />;
  // The status goes into the nested filter, the rest into plain query variables. For example, {
  // hideDummyParts: true, partNumber: '12', userEnumPartStatusID: 's1' } gives the filter {
  // partStatus: { userEnumPartStatusID: 's1' } } and the variables hideDummyParts and partNumber,
  // joined by chassisSpecID.
  const { userEnumPartStatusID, ...search } = filter;
  return (
    <div className="flex w-full flex-col gap-3">
      <PartsFilterBar
        filter={filter}
        change={(changed) => setFilter({ ...filter, ...changed })}
        onlyActive={onlyActive}
      />
      <TableWrapper2
        tableTitle="Available Parts"
        queryKey="GetDataOverviewPartsInfiniteQuery"
        queryDoc={GetDataOverviewPartsDocument}
        filter={userEnumPartStatusID ? { partStatus: { userEnumPartStatusID } } : {}}
        otherQueryVars={{ ...search, chassisSpecID: data?.runSheet?.setup?.chassisSpecID ?? undefined }}
        rememberPage={false}
        tableHeight={height}
        localStorageKey="data-overview-parts"
        overlayNoRowsTemplate="No data to be displayed"
        hideMenuButton
      >
        {columns}
      </TableWrapper2>
    </div>
  );
}
