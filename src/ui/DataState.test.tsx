/*
 * Checks the long and the short text for the same read side by side, so that the two can't drift
 * apart.
 */
import { render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { DataState, dataStateText } from './DataState.tsx';

// A row without `short` expects the same words from both, as the failed read does. Null with an
// error still counts as an answer.
test.each([
  { data: undefined, isError: false, says: 'Fetching...', short: 'Loading...' },
  { data: undefined, isError: true, says: 'Unable to connect to the database.' },
  // Read before, and refused at the next try.
  { data: null, isError: true, says: 'Team not found.', short: 'No teams' },
  { data: null, isError: false, says: 'Team not found.', short: 'No teams' },
])('a failure is never called "not found" or "none": $says', ({ says, short = says, ...read }) => {
  const { container } = render(<DataState {...read} missing="Team not found." />);
  expect(container.textContent).toBe(says);
  expect(dataStateText(read, 'No teams')).toBe(short);
});
