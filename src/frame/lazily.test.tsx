/*
 * Checks that a part's loaded code outlives the component that first asked for it.
 */
import { act, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { lazily } from './lazily.tsx';

test('a component that was prepared is there at once, and loaded only once', async () => {
  const load = vi.fn(async () => ({ Page: ({ name }: { name: string }) => <p>Hello {name}</p> }));
  const Page = lazily(load, 'Page', 'wait');
  const { unmount } = render(<Page name="Ann" />);
  screen.getByText('wait');
  // The empty async act lets the resolved load and the drawing that follows it finish.
  await act(async () => {});
  screen.getByText('Hello Ann');
  unmount();
  render(<Page name="Tom" />);
  screen.getByText('Hello Tom');
  expect(load).toHaveBeenCalledTimes(1);
});
