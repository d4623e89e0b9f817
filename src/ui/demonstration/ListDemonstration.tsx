/*
 * Shows a table of made-up parts and a Markdown editor. The rows are drawn once, when the module
 * loads, and the table's buttons have empty handlers, so its list stays as it is. The editor is
 * controlled: its text lives in the state here and comes back to it through props.
 */
import type { ColDef } from 'ag-grid-community';
import { useState } from 'react';
import { actionsColumn } from '../grid/actionsColumn.ts';
import { Table } from '../grid/Table.tsx';
import { Plus } from '../icons.ts';
import { MarkdownEditorWithModesControlled } from '../notes/MarkdownEditorWithModesControlled.tsx';
import { pickOne, seededRandom, twoWords } from './demonstrationData.ts';

interface Part {
  _id: string;
  name: string;
  weight: number;
  state: string;
}

/**
 * One generator with a fixed seed serves the whole list. Each row draws its name, weight and state
 * in that order, so another draw in between shifts the values of what follows.
 */
const random = seededRandom(7);
/**
 * Weights are rounded to three decimals: a draw of 0.5 gives 2500 / 1000 = 2.5.
 */
const parts: Part[] = Array.from({ length: 40 }, (_, index) => ({
  _id: String(index),
  name: `${twoWords(random)} ${index + 1}`,
  weight: Math.round(random() * 5000) / 1000,
  state: pickOne(random, ['On the car', 'In stock', 'In repair']),
}));

/**
 * The actions column finds its handlers in the cell value, so the getter returns them as an
 * object.
 */
const columns: ColDef<Part>[] = [
  { field: 'name', filter: true, flex: 2 },
  { field: 'weight', headerName: 'Weight (kg)', type: 'figures', flex: 1 },
  { field: 'state', flex: 1 },
  { ...actionsColumn, valueGetter: () => ({ onEditClick: () => {}, onDeleteClick: () => {} }) } as ColDef<Part>,
];

/** The grid, as lists of records use it. */
export const GridDemonstration = () => (
  <div className="h-80">
    <Table<Part>
      tableTitle="Parts"
      columnDefs={columns}
      rowData={parts}
      getRowId={({ data }) => data._id}
      addButton={{ text: 'Add part', icon: Plus, onClick: () => {} }}
      preventResize
    />
  </div>
);

const note = `**Balance** good on entry, mid-corner push in *T4*.

- Front wing +1
- Rear bar 3 → 2`;

export function NoteDemonstration() {
  const [markdown, setMarkdown] = useState(note);
  return <MarkdownEditorWithModesControlled title="Debrief" markdown={markdown} onChange={setMarkdown} />;
}
