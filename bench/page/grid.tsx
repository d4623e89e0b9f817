// The same 10,000 rows of 30 columns in the grid library alone and in `Table`.
import { AllCommunityModule, type ColDef, ModuleRegistry } from 'ag-grid-community';
import { AgGridReact } from 'ag-grid-react';
import { createRoot } from 'react-dom/client';
import '../../src/ui/tokens.css';
import { gridTheme } from '../../src/ui/grid/grid-theme.ts';
import { Table } from '../../src/ui/grid/Table.tsx';

ModuleRegistry.registerModules([AllCommunityModule]);

const fields = Array.from({ length: 30 }, (_, column) => `value${column}`);
const columnDefs: ColDef[] = fields.map((field) => ({ field }));
const rowData = Array.from({ length: 10_000 }, (_, row) => ({
  _id: `${row}`,
  ...Object.fromEntries(fields.map((field, column) => [field, row * column])),
}));

const data = { rowData, columnDefs };
// In the same look, since it decides how many columns and rows are on the screen.
const look = { theme: gridTheme, defaultColDef: { unSortIcon: true }, headerHeight: 25 };

const grids = {
  library: () => <AgGridReact {...look} {...data} />,
  table: () => <Table tableTitle="Laps" preventResize {...data} />,
  // Narrower columns: more of them are on the screen, so these two take longer.
  sizedLibrary: () => <AgGridReact autoSizeStrategy={{ type: 'fitCellContents' }} {...look} {...data} />,
  sizedTable: () => <Table tableTitle="Laps" {...data} />,
};

export type Grid = keyof typeof grids;

const isShown = () => {
  const cell = document.querySelector('.ag-cell');
  return !!cell && getComputedStyle(cell).visibility === 'visible';
};

declare global {
  interface Window {
    /** Opens a grid, closes it again, and gives the ms until its cells were on the screen. */
    openGrid: (kind: Grid) => Promise<number>;
  }
}

window.openGrid = async (kind) => {
  const frame = () => new Promise(requestAnimationFrame);
  const place = document.body.appendChild(document.createElement('div'));
  place.style.height = '800px';
  const root = createRoot(place);
  await frame();
  const start = performance.now();
  root.render(grids[kind]());
  while (!isShown()) await frame();
  const taken = performance.now() - start;
  root.unmount();
  place.remove();
  return taken;
};
