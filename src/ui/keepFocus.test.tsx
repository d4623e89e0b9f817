/*
 * Rows are removed with the Enter key until none is left, and after each the focus must be on the
 * button that stands next. The same list runs as a page's main part and as a dialog that takes
 * lost focus to itself.
 */
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useLayoutEffect, useRef, useState } from 'react';
import { expect, test } from 'vitest';
import { keepFocus } from './keepFocus.ts';

keepFocus();

function List({ role }: { role: 'main' | 'dialog' }) {
  const [rows, setRows] = useState(['first', 'second', 'third']);
  const area = useRef<HTMLDivElement>(null);
  // Without a dependency list this runs after every render, so the dialog has the focus before
  // `keepFocus` looks for a neighbour.
  useLayoutEffect(() => {
    // As dialogs do.
    if (role === 'dialog' && document.activeElement === document.body) area.current?.focus();
  });
  const Area = role === 'main' ? 'main' : 'div';
  return (
    <Area ref={area} role={role} tabIndex={-1}>
      <button type="button">Above</button>
      {rows.map((row) => (
        <div key={row}>
          <button type="button">Open {row}</button>
          <button type="button" onClick={() => setRows(rows.filter((other) => other !== row))}>
            Remove {row}
          </button>
        </div>
      ))}
      <button type="button">Add</button>
    </Area>
  );
}

test.each(['main', 'dialog'] as const)(
  'whoever removes rows by keyboard goes on with what stands next, in a %s',
  async (role) => {
    render(<List role={role} />);
    const user = userEvent.setup();
    screen.getByRole('button', { name: 'Remove second' }).focus();
    // The third row follows the second. After the third comes "Add", but the row above is of the
    // same kind and goes first. With no row left, the next sibling wins over "Above".
    for (const next of ['Remove third', 'Remove first', 'Add']) {
      await user.keyboard('{Enter}');
      await waitFor(() => expect(document.activeElement?.textContent).toBe(next));
    }
  },
);
