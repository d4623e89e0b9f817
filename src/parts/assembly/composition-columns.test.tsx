/*
 * Draws one part line in the grid, first with critical states and then without, and checks that
 * the red ground of its name and mileage cells goes away. Both draws carry the same row id, so the
 * second one updates the row that is already there instead of making a new one.
 */
import { render, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { Table } from '../../ui/grid/Table.tsx';
import { compositionColumns } from './composition-columns.tsx';
import type { CompositionRow } from './composition-rows.ts';

const gearbox = (currentMileage: string, state?: 'critical') =>
  ({
    id: 'part:gearbox',
    kind: 'part',
    name: 'GB-06',
    currentMileage,
    nameHighlight: state,
    currentMileageHighlight: state,
  }) as CompositionRow;

test('a part that was reset is no longer red', async () => {
  const draw = (row: CompositionRow) => (
    <Table
      suppressColumnVirtualisation
      getRowId={({ data }) => data.id}
      columnDefs={compositionColumns}
      rowData={[row]}
    />
  );
  const grounds = () =>
    ['name', 'currentMileage'].map(
      (column) => document.querySelector<HTMLElement>(`.ag-row [col-id=${column}]`)?.style.backgroundColor,
    );
  const { rerender } = render(draw(gearbox('3 276 km', 'critical')));
  await waitFor(() => expect(grounds()).toEqual(['rgb(239, 68, 68)', 'rgb(239, 68, 68)']));
  rerender(draw(gearbox('0 km')));
  // Empty, as a state that is unset must clear the colour in both cells.
  await waitFor(() => expect(grounds()).toEqual(['', '']));
});
