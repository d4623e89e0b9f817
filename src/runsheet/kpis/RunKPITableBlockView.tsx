/*
 * Shows a table of the run's KPIs as the block's style lists them. The style gives the labels,
 * order, decimals and units, and the run sheet gives the numbers; kpiRows joins the two by label.
 * It is a plain function, so it can be tested without rendering.
 */
import { notNullish } from '../../domain/guards.ts';
import { convertServerValueToDisplayString } from '../../domain/values.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableRow,
} from '../../ui/grid/PlainTable.tsx';
import { RunSheetBlockContainer } from '../blocks/RunSheetBlockContainer.tsx';
import { type BlockOf, isOpenAtFirst } from '../blocks/run-sheet-style.ts';

type Block = BlockOf<'RunKPITableBlock'>;

/** The values that the run has of those that the style asks for, as stored: "93.46 s". */
export const kpiRows = (rows: Block['runKPIRows'], runKPI: Readonly<Record<string, number>>) =>
  (rows ?? []).filter(notNullish).flatMap(({ label, decimals, unit }) => {
    // A KPI that the run does not have is left out instead of getting an empty row. Object.hasOwn
    // is needed because a label such as toString would otherwise find an inherited function.
    if (!label || !Object.hasOwn(runKPI, label)) return [];
    // Without a number of decimals the value is rounded to a whole one: 11.6 becomes "12", while
    // 93.456 with two decimals becomes "93.46".
    const value = convertServerValueToDisplayString({
      value: runKPI[label],
      type: 'number',
      fixedDecimals: decimals ?? 0,
    });
    // The unit follows after a space, and without one the number stands alone.
    return [{ label, value: unit ? `${value} ${unit}` : value }];
  });

export const RunKPITableBlockView = ({ block }: { block: Block }) => (
  <RunSheetBlockContainer title="Run KPIs" defaultOpenState={isOpenAtFirst(block)}>
    <RunKPITable rows={block.runKPIRows} />
  </RunSheetBlockContainer>
);

function RunKPITable({ rows }: { rows: Block['runKPIRows'] }) {
  // Until the run has KPIs, the table consists of its header alone.
  const runKPI = useRunSheetContext(({ runSheet }) => runSheet?.runKPI);
  return (
    <Table_default hideShadow>
      <TableHeader>
        <TableHeaderItem>KPI</TableHeaderItem>
        <TableHeaderItem className="text-right">Value</TableHeaderItem>
      </TableHeader>
      {runKPI && (
        <TableBody>
          {kpiRows(rows, runKPI).map(({ label, value }) => (
            <TableRow key={label}>
              <TableDataCell>{label}</TableDataCell>
              <TableDataCell className="text-right font-medium text-strong">{value}</TableDataCell>
            </TableRow>
          ))}
        </TableBody>
      )}
    </Table_default>
  );
}
