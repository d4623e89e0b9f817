/*
 * Edits the KPI entries of the form as a table with one row for each KPI name. The form's flat
 * list of texts is the single state: kpiRows groups it for display, and each tick, removal or
 * addition maps the current list to a new one through the helpers of kpi-entries. Nothing is sent
 * from here; the entries wait in the form.
 */
import { useCallback, useMemo, useState } from 'react';
import { useWatch } from 'react-hook-form';
import { useGetCalculationParameterNamesForDataServiceConfigQuery } from '../../../api/generated/operations/GetCalculationParameterNamesForDataServiceConfig.ts';
import type { GetCalculationParameterNamesForDataServiceConfigQuery } from '../../../api/generated/types.ts';
import { Button } from '../../../ui/Button.tsx';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableRow,
} from '../../../ui/grid/PlainTable.tsx';
import { StyledSelectSmall } from '../../../ui/StyledSelectSmall.tsx';
import { useWholeField } from '../../forms/useWholeField.ts';
import { KpiRow } from './KpiRow.tsx';
import { kpiRows, toggled, withKpi, withoutKpi } from './kpi-entries.ts';

/**
 * Flattens the parameters of all calculations into one list. The fallback to an empty list lets
 * flatMap drop a null calculation or one without parameters.
 */
const parametersOf = ({ calculations }: GetCalculationParameterNamesForDataServiceConfigQuery) =>
  (calculations?.items ?? []).flatMap((calculation) => calculation?.parameter || []);

export function KpiParametersTable() {
  const [entries, change] = useWholeField<string[]>('Kpi.KpiParameters');
  // Toggle and remove are kept between renders, since KpiRow is memoized and new functions would
  // redraw each row on each tick.
  const toggle = useCallback((entry: string) => change((entries) => toggled(entries, entry)), [change]);
  // The match includes the point after the name: removing vCar takes "vCar.Run.Max" but leaves
  // "vCarMax.Run.Max".
  const remove = useCallback((name: string) => change((entries) => withoutKpi(entries, name)), [change]);
  // "vCar.Run.Max" and "vCar.Lap.Mean" become one row, vCar with "Run.Max Lap.Mean". The rows are
  // sorted by name, whatever the order of the entries.
  const rows = useMemo(() => kpiRows(entries), [entries]);
  return (
    <section className="flex flex-col gap-1">
      <h2 className="text-md font-semibold text-strong">Parameters</h2>
      <Table_default>
        <TableHeader>
          <TableHeaderItem className="w-40">KPI Name</TableHeaderItem>
          <TableHeaderItem>Select</TableHeaderItem>
        </TableHeader>
        <TableBody>
          {rows.map(([name, ticked]) => (
            <KpiRow key={name} name={name} ticked={ticked} onToggle={toggle} onRemove={remove} />
          ))}
          <TableRow>
            <TableDataCell colSpan={2}>
              <AddKpi onAdd={(name) => change((entries) => withKpi(entries, name))} />
            </TableDataCell>
          </TableRow>
        </TableBody>
      </Table_default>
    </section>
  );
}

/** Of the mapped channels and of what the chosen calculations give. */
function AddKpi({ onAdd }: { onAdd: (name: string) => void }) {
  // Watched in the form, so channels just mapped and calculations just chosen count before they
  // are saved.
  const [map, ids]: [object, string[]] = useWatch({ name: ['ParameterMap', 'VLMCalculationIDs'] });
  // While a changed choice of calculations loads, the last names stay, so the list doesn't shrink
  // for a moment.
  const { data: calculated = [] } = useGetCalculationParameterNamesForDataServiceConfigQuery(
    { ids },
    { select: parametersOf, placeholderData: (last) => last },
  );
  const [name, setName] = useState('');
  // An entry ends its name at the first point.
  const names = [...new Set([...Object.keys(map), ...calculated])].filter((name) => !name.includes('.')).sort();
  return (
    <span className="flex items-center gap-2">
      Add KPI:
      <StyledSelectSmall
        aria-label="KPI"
        className="w-64"
        value={name}
        onChange={({ currentTarget }) => setName(currentTarget.value)}
      >
        <option value="" disabled>
          - Please Select... -
        </option>
        {names.map((name) => (
          <option key={name}>{name}</option>
        ))}
      </StyledSelectSmall>
      <Button
        condensed
        onClick={() => {
          // No check is needed here: for an empty name or a KPI already listed, withKpi gives back
          // the same entries.
          onAdd(name);
          setName('');
        }}
      >
        Add
      </Button>
    </span>
  );
}
