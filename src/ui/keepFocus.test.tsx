import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { keepFocus } from './keepFocus.ts';

function List() {
  const [rows, setRows] = useState(['first', 'second', 'third']);
  return (
    <main>
      <button type="button">Above</button>
      <ul>
        {rows.map((row) => (
          <li key={row}>
            <button type="button">Open {row}</button>
            <button type="button" onClick={() => setRows(rows.filter((other) => other !== row))}>
              Remove {row}
            </button>
          </li>
        ))}
      </ul>
      <button type="button">Add</button>
    </main>
  );
}

test('whoever removes rows by keyboard goes on with the next one, and at last with what stands after the list', async () => {
  keepFocus();
  render(<List />);
  const user = userEvent.setup();
  screen.getByRole('button', { name: 'Remove second' }).focus();
  for (const next of ['Remove third', 'Remove first', 'Add']) {
    await user.keyboard('{Enter}');
    await waitFor(() => expect(document.activeElement?.textContent).toBe(next));
  }
});
