/*
 * Draws a table with a row for each run of the session and driver context and a column for each
 * entry in the tab's configuration. No cell is handed its run: each row stands in a run sheet
 * provider of its own, and in a setup provider where a column calls for one. The same columns thus
 * serve all rows, but a cell belongs inside the providers of its row.
 */
import { RunSheetContextProvider, useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';
import { useSessionDriverContext } from '../../runs/data/SessionDriverContext.tsx';
import type { LayoutItem } from '../../setup/flex/layout-field.ts';
import { RenderSwitch } from '../../setup/flex/RenderSwitch.tsx';
import { SetupFlexContextProvider } from '../../setup/runtime/SetupContext.tsx';
import { cn } from '../../ui/cn.ts';
import { Empty } from '../../ui/Empty.tsx';
import { WideTable } from '../../ui/grid/WideTable.tsx';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import { fieldKindOf, isCalculated, type RunSheetColumn, runSheetTableSchema } from './run-sheet-table.ts';

/** The runs of the selected car and session below each other, with fields to write in. */
export function RunSheetTablePanel() {
  const columns = useTabConfig(runSheetTableSchema);
  const { runSheets } = useSessionDriverContext();
  if (!columns?.length) return <Empty text="No configuration found" />;
  // One such column is enough to need the setup of each run; otherwise the rows do without that
  // provider.
  const hasSetups = columns.some(({ component }) => component === 'carSetup');
  return (
    <WideTable className="h-full overflow-auto data-wide:max-h-none">
      <table className="w-full">
        <thead className="sticky top-0 z-1 bg-surface text-xs text-muted">
          <tr>
            {columns.map(({ name, title, className }) => (
              <th key={name} scope="col" className={cn('h-6 px-2 text-left font-normal', className)}>
                {title}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {runSheets.map(({ _id, NRun, NRunTiming, setupID }) => {
            // Made before the providers but rendered inside them, in either branch below, so the
            // cells read the context of their own row.
            const cells = columns.map((column) => (
              <td key={column.name} className={cn('px-1 py-0.5', column.className)}>
                <Cell column={column} />
              </td>
            ));
            // The key ties a row to its run, so that nothing begun in one row passes to another
            // when the list changes. In the label NRunTiming wins unless it is empty or 0: with 0
            // and an NRun of 7 the row is "Run 7".
            return (
              <RunSheetContextProvider key={_id} runSheetID={_id}>
                <tr className="border-b border-line-soft" aria-label={`Run ${NRunTiming || NRun}`}>
                  {hasSetups ? (
                    <SetupFlexContextProvider setupID={setupID ?? ''}>{cells}</SetupFlexContextProvider>
                  ) : (
                    cells
                  )}
                </tr>
              </RunSheetContextProvider>
            );
          })}
        </tbody>
      </table>
    </WideTable>
  );
}

/**
 * The column's component decides who draws the cell: the run's own field, the input of the setup
 * sheets, or nobody for any other value. The configuration may hold null where the props want
 * undefined, hence the conversions.
 */
function Cell({ column }: { column: RunSheetColumn }) {
  const { name, title, className, component, showInline } = column;
  if (component === 'runSheet') return <RunCell name={name} label={title || name} className={className ?? undefined} />;
  if (component !== 'carSetup') return null;
  return <RenderSwitch item={{ ...inputItem, fieldKey: name }} showInline={showInline ?? undefined} />;
}

/**
 * An input with everything else unset. Cells share it and spread it into a new object with their
 * own fieldKey, so it must not be written to.
 */
const inputItem: LayoutItem = {
  _id: null,
  type: 'INPUT',
  label: null,
  alignment: null,
  backgroundColor: null,
  colSpan: null,
  decimals: null,
  fieldKey: null,
  restrictedToRoles: null,
  widthRatio: null,
};

type RunCellProps = { name: string; label: string; className?: string };

function RunCell({ name, label, className }: RunCellProps) {
  // Comes from the nearest provider, which is that of the row. The kind of field depends on this
  // run as well as on the name, and the label and the disabled state follow the spread so that
  // they win over it.
  const runSheet = useRunSheetContext((view) => view.runSheet);
  return (
    <RunSheetField
      name={name}
      className={className}
      {...fieldKindOf(name, runSheet)}
      aria-label={label}
      disabled={isCalculated(name) || undefined}
    />
  );
}
