/*
 * Shows the available parts page by page, with a checkbox in each row that chooses one part. The
 * filter is split into the two kinds of variables that the query takes, and TableWrapper2 is left
 * to fetch and sort. The choice belongs to the caller: partID comes in, onChoose reports a change,
 * and the columns are built again to show it.
 */
import { useMemo } from 'react';
import { GetAvailablePartsForAssemblyForIssuePageDocument } from '../../api/generated/operations/GetAvailablePartsForAssemblyForIssuePage.ts';
import type { PartForAvailablePartsForAssemblyEditPageVars as Part } from '../../api/generated/types.ts';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { TableWrapper2 } from '../../ui/grid/TableWrapper2.tsx';
import { CheckBox } from '../../ui/StyledCheckBox.tsx';
import type { PartsFilter } from './parts-filter.ts';

/** Milliseconds */
const FRESH = 5 * 60_000;

/**
 * Contains 20, the defaultRowsPerPage below; keep the two in step, so that the selector can show
 * the size in use.
 */
const sizes = [20, 50, 100, 200];
/**
 * Both cases have the same text, so an empty grid reads alike whether no rows came or none
 * matched.
 */
const noParts = { noRowsToShow: 'No data to be displayed', noMatchingRows: 'No data to be displayed' };

interface PagedPartsGridProps {
  filter: PartsFilter;
  chassisSpecID?: string | null;
  /** The chosen part. */
  partID?: string | null;
  /**
   * Gets undefined when the chosen part is unticked, which clears the choice.
   */
  onChoose: (partID: string | undefined) => void;
}

export function PagedPartsGrid({ filter, chassisSpecID, partID, onChoose }: PagedPartsGridProps) {
  // The two enum IDs go into the filter variable below. The rest, which is both text fields and
  // both flags, is sent beside it as variables of its own.
  const { userEnumPartTypeID, userEnumPartStatusID, ...search } = filter;
  // The checkboxes close over partID, so the columns must change with it or the ticks would be out
  // of date. Ticking another row replaces the choice, as there is a single ID to compare with.
  const columns = useMemo(
    () => [
      <CellWrapper<Part> key="reference" field="reference" sort="REFERENCE" width={200} flex={0}>
        {({ reference }) => reference}
      </CellWrapper>,
      <CellWrapper<Part> key="number" field="partNumber" title="Part Number" width={200} flex={0}>
        {({ partNumber }) => partNumber}
      </CellWrapper>,
      <CellWrapper<Part> key="type" field="userEnumPartType.name" title="User Part Type" width={200} flex={0}>
        {({ userEnumPartType }) => (userEnumPartType as { name?: string | null } | null)?.name}
      </CellWrapper>,
      <CellWrapper<Part> key="actions" field="Actions">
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
  // An ID that is not set is left out rather than sent empty, because spreading a falsy value adds
  // no key. With just a status "a", the filter is { partStatus: { userEnumPartStatusID: "a" } }.
  return (
    <div className="w-211 max-w-full">
      <TableWrapper2
        tableTitle="Available Parts"
        queryKey="GetAvailablePartsForAssemblyForIssuePage"
        queryDoc={GetAvailablePartsForAssemblyForIssuePageDocument}
        filter={{
          ...(userEnumPartTypeID && { userEnumPartTypeID }),
          ...(userEnumPartStatusID && { partStatus: { userEnumPartStatusID } }),
        }}
        otherQueryVars={{ ...search, chassisSpecID }}
        staleTime={FRESH}
        defaultSortString="REFERENCE_ASC"
        defaultRowsPerPage={20}
        paginationPageSizeSelector={sizes}
        rememberPage={false}
        tableHeight="30vh"
        localStorageKey="runsheet.issueParts"
        localeText={noParts}
        hideMenuButton
      >
        {columns}
      </TableWrapper2>
    </div>
  );
}
