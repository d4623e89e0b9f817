/*
 * Lists the calculation templates in a paged table, with dialogs to add, edit and delete them. The
 * choice of type above the table and the filters of the columns are kept together by
 * useColumnFilter, and both are joined into the one filter that goes with the query. The table
 * reads under the key calculationsGrid, which is also in showCalculations, so a write from a
 * dialog brings the list up to date.
 */
import { useMemo } from 'react';
import { EnumCalculationType } from '../../api/generated/enumerations/EnumCalculationType.ts';
import { GetCalculationsForCalculationManagerPageDocument } from '../../api/generated/operations/GetCalculationsForCalculationManagerPage.ts';
import type { CalculationVars } from '../../api/generated/types.ts';
import { RecordPage } from '../../records/listPage.tsx';
import { PagedRecordTable } from '../../records/PagedRecordTable.tsx';
import { useColumnFilter } from '../../records/useColumnFilter.ts';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import type { GridFilterModel } from '../../ui/grid/grid-filters.ts';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { CreateCalculation, DeleteCalculationModal, EditCalculationModal } from './calculation-dialogs.tsx';
import { calculationsGrid } from './calculation-queries.ts';

/**
 * Besides filling the select, this list turns its text back into a type: the empty option matches
 * none of them, so find gives undefined, which means no limit by type.
 */
const types = Object.values(EnumCalculationType);
/**
 * It stands outside the component so that the hook gets the same object at each render. Its type
 * declares what may be kept under the key.
 */
const noChoice: { type?: EnumCalculationType; agGridFilters?: GridFilterModel } = {};

/** The calculation templates of the server. */
export function CalculationManagerPage() {
  // The type is kept in the same object as the column filters, so one keep call can reset both.
  const { kept, keep, columns } = useColumnFilter('templates.calculations.filter', noChoice);
  const { type } = kept;
  // The conditions must all hold. CAR_SETUP without column filters gives { AND: [{ type:
  // 'CAR_SETUP' }] }, and no choice at all gives an empty AND. The memo keeps the object the same
  // until one of its two sources changes.
  const filter = useMemo(
    () => ({ AND: [...(columns.filter.AND ?? []), ...(type ? [{ type }] : [])] }),
    [columns.filter, type],
  );
  // The order of the props matters: columns is spread first, so that the filter below, with the
  // type in it, replaces the one that columns brings along.
  return (
    <RecordPage title="Calculation Manager">
      <PagedRecordTable<CalculationVars>
        {...columns}
        // The type may be what the server has refused.
        onFilterReset={() => keep({ type: undefined, agGridFilters: {} })}
        filter={filter}
        queryDoc={GetCalculationsForCalculationManagerPageDocument}
        queryKey={calculationsGrid}
        localStorageKey="calculationManager"
        addText="Add new calculation"
        AddModal={CreateCalculation}
        EditModal={EditCalculationModal}
        DeleteConfirmation={DeleteCalculationModal}
        element={
          <span className="flex items-center gap-2 whitespace-nowrap">
            <label htmlFor="calculation-type">Filter By Type:</label>
            <StyledSelectSmall
              id="calculation-type"
              className="w-40"
              value={type ?? ''}
              onChange={({ currentTarget: { value } }) => keep({ type: types.find((type) => type === value) })}
            >
              <option value="" aria-label="All" />
              {types.map((type) => (
                <option key={type}>{type}</option>
              ))}
            </StyledSelectSmall>
          </span>
        }
      >
        <CellWrapper field="name" title="Name" filter>
          {({ name }: CalculationVars) => name}
        </CellWrapper>
        <CellWrapper field="parameter" title="Parameter">
          {({ parameter }: CalculationVars) => parameter}
        </CellWrapper>
        <CellWrapper field="version" title="Version">
          {({ version }: CalculationVars) => version}
        </CellWrapper>
        <CellWrapper field="type" title="Type">
          {({ type }: CalculationVars) => type}
        </CellWrapper>
      </PagedRecordTable>
    </RecordPage>
  );
}
