/*
 * Lets the user tick the calculation templates whose ids are stored in the configuration. The
 * table reads its rows from the server, while the ticks live in the form field VLMCalculationIDs,
 * so a tick is only an edit of the form around this tab and is written when that form is saved.
 */
import { useMemo } from 'react';
import { GetCarDataServiceCalculationsForCarDataServiceConfigDocument } from '../../../api/generated/operations/GetCarDataServiceCalculationsForCarDataServiceConfig.ts';
import type { CalculationVarsForCarDataServiceCalculationPage } from '../../../api/generated/types.ts';
import { PagedRecordTable } from '../../../records/PagedRecordTable.tsx';
import { useColumnFilter } from '../../../records/useColumnFilter.ts';
import { CellWrapper } from '../../../ui/grid/CellWrapper.tsx';
import { StyledCheckBox } from '../../../ui/StyledCheckBox.tsx';
import { useWholeField } from '../../forms/useWholeField.ts';

type Calculation = CalculationVarsForCarDataServiceCalculationPage;

/**
 * No choice besides the column filters is kept here. One shared object stays the same from render
 * to render.
 */
const noChoice = {};

/** Which calculation templates the agent runs. */
export function CarDataServiceCalculationsTab() {
  // The field holds ids alone; names and parameters come from the rows of the table.
  const [chosen, change] = useWholeField<string[]>('VLMCalculationIDs');
  const { columns } = useColumnFilter('system.carDataService.calculations.filter', noChoice);
  // The list is limited to templates of type DATA_SERVICE, and the filters of the columns narrow
  // it further.
  const filter = useMemo(() => ({ type: 'DATA_SERVICE', ...columns.filter }), [columns.filter]);
  // With ['a', 'b'], ticking c gives ['a', 'b', 'c'] and clearing a gives ['b']. Ids whose rows
  // are filtered out or not loaded yet stay in the list, since only the id of the clicked row is
  // touched.
  const toggle = ({ _id }: Calculation) =>
    change((ids) => (ids.includes(_id) ? ids.filter((id) => id !== _id) : [...ids, _id]));
  return (
    <div className="pt-3">
      <PagedRecordTable<Calculation>
        {...columns}
        filter={filter}
        tableTitle="Car Data Service Calculations"
        tableHeight="calc(100vh - 220px)"
        queryDoc={GetCarDataServiceCalculationsForCarDataServiceConfigDocument}
        queryKey="GetCarDataServiceCalculationsForCarDataServiceConfigInfiniteQuery"
        localStorageKey="carDataService.calculations"
        defaultSortString="NAME_ASC"
      >
        <CellWrapper field="_id" title="Select" width={70} flex={0}>
          {(calculation: Calculation) => (
            <StyledCheckBox
              aria-label={`Select ${calculation.name}`}
              checked={chosen.includes(calculation._id)}
              onChange={() => toggle(calculation)}
            />
          )}
        </CellWrapper>
        <CellWrapper field="name" title="Name" sort="NAME" filter>
          {({ name }: Calculation) => name || '-'}
        </CellWrapper>
        <CellWrapper field="parameter" title="Parameter">
          {({ parameter }: Calculation) => parameter || '-'}
        </CellWrapper>
      </PagedRecordTable>
    </div>
  );
}
