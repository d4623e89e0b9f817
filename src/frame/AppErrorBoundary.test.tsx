/*
 * Renders a route that throws beside one that works, and goes from the first to the second. The
 * link stands outside the boundary, so it is still there to be clicked after the failure.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Link, MemoryRouter, Route, Routes } from 'react-router';
import { expect, test, vi } from 'vitest';
import { AppErrorBoundary } from './AppErrorBoundary.tsx';

function Broken(): never {
  throw new Error('broken');
}

test('a screen that fails leaves the menu alone, and is forgotten on the next path', async () => {
  // React reports a caught error on the console too, which would only clutter the output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  render(
    <MemoryRouter initialEntries={['/broken']}>
      <Link to="/sound">Next</Link>
      <AppErrorBoundary>
        <Routes>
          <Route path="/broken" element={<Broken />} />
          <Route path="/sound" element="All is well" />
        </Routes>
      </AppErrorBoundary>
    </MemoryRouter>,
  );
  screen.getByText('An unexpected error occurred.');
  // The new pathname changes the boundary's reset key.
  await userEvent.click(screen.getByText('Next'));
  expect(screen.queryByText('An unexpected error occurred.')).toBeNull();
  screen.getByText('All is well');
});
