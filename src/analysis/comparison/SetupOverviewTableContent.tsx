/*
 * Lays out one comparison table in either direction from the same data. The header and cell
 * builders are shared by both layouts, and only the nesting of the loops and the header positions
 * change. Cells are always addressed by field first and run second, whichever of them forms the
 * rows. Clicks on headers are passed to openMenu, with a run's id or, from the corner, for the
 * whole table.
 */
import { isEqual } from 'es-toolkit';
import { memo } from 'react';
import { setupsheetsPaths } from '../../frame/base/paths.ts';
import { cn } from '../../ui/cn.ts';
import { Empty } from '../../ui/Empty.tsx';
import type { ComparisonTable } from './comparison-tables.ts';
import {
  SetupOverviewTableCornerHeader,
  SetupOverviewTableElementNameHeader,
  SetupOverviewTableFieldNameHeader,
} from './SetupOverviewTableHeaders.tsx';
import { SetupOverviewTableItem } from './SetupOverviewTableItem.tsx';
import type { SetupOverviewTableConfig } from './setup-overview-config.ts';

/**
 * The two smaller choices are drawn one step below their name: text-sm becomes text-xs. The two
 * larger ones stay as they are.
 */
const sizes = { 'text-xs': 'text-2xs', 'text-sm': 'text-xs', 'text-base': 'text-base', 'text-lg': 'text-lg' };

type ContentProps = {
  table: ComparisonTable;
  config: SetupOverviewTableConfig;
  /** Opens the menu of a run, or without one that of the whole table. */
  openMenu: (anchor: HTMLElement, runSheetID?: string) => void;
};

/** The runs of one group side by side, or below each other. */
export const SetupOverviewTableContent = memo(function SetupOverviewTableContent({
  table: { runs, cells },
  config: { fields, fontSize, horizontal },
  openMenu,
}: ContentProps) {
  // Checked before anything is laid out, so an empty group shows a hint instead of bare headers.
  if (runs.length === 0)
    return (
      <div className="size-full">
        <Empty text="No Runsheets to display. Please check Selection." />
      </div>
    );
  // Horizontal means one row for each run, so the runs stand at the left and the fields on top;
  // vertical swaps the two.
  const [runPosition, fieldPosition] = horizontal ? (['left', 'top'] as const) : (['top', 'left'] as const);
  // A run without a setup still gets its header and menu, but no link.
  const runHeader = ({ id, name, setupID }: (typeof runs)[number]) => (
    <SetupOverviewTableElementNameHeader
      key={id}
      label={name}
      link={setupID ? setupsheetsPaths.getIdPath({ id: setupID }) : undefined}
      position={runPosition}
      openMenu={(anchor) => openMenu(anchor, id)}
    />
  );
  // Fields carry no id, so their position is the key.
  const fieldHeader = ({ background, label }: (typeof fields)[number], index: number) => (
    <SetupOverviewTableFieldNameHeader key={index} label={label} background={background} position={fieldPosition} />
  );
  // The key follows what varies within a table row: the field when horizontal, the run otherwise.
  // item(2, 1) reads cells[2][1] in both layouts, the third field of the second run.
  const item = (field: number, run: number) => (
    <SetupOverviewTableItem key={horizontal ? field : runs[run].id} entries={cells[field][run]} row={fields[field]} />
  );
  return (
    <table className={cn('w-max border-separate border-spacing-0 border-t border-l border-line', sizes[fontSize])}>
      <thead className="sticky top-0 z-2">
        <tr>
          <SetupOverviewTableCornerHeader openMenu={openMenu} />
          {horizontal ? fields.map(fieldHeader) : runs.map(runHeader)}
        </tr>
      </thead>
      <tbody>
        {horizontal
          ? runs.map((run, at) => (
              <tr key={run.id}>
                {runHeader(run)}
                {fields.map((_, index) => item(index, at))}
              </tr>
            ))
          : fields.map((field, index) => (
              <tr key={index}>
                {fieldHeader(field, index)}
                {runs.map((_, at) => item(index, at))}
              </tr>
            ))}
      </tbody>
    </table>
  );
}, isEqual);
