/*
 * Components made by `lazily` are drawn with loaders that succeed, fail for a while or fail for
 * good. The tests check what stands in their place meanwhile, and which of the two explanations a
 * failure gets.
 */
import { act, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { logger } from '../frame/base/log.ts';
import { lazily } from './lazily.tsx';

test('a component that was prepared is there at once, and loaded only once', async () => {
  const load = vi.fn(async () => ({ Page: ({ name }: { name: string }) => <p>Hello {name}</p> }));
  const Page = lazily(load, 'Page', 'wait');
  const { unmount } = render(<Page name="Ann" />);
  screen.getByText('wait');
  // Lets the loader's promise settle and the component draw again.
  await act(async () => {});
  screen.getByText('Hello Ann');
  unmount();
  render(<Page name="Tom" />);
  // Found without waiting: the loaded code belongs to `Page` itself and outlives the unmounting.
  screen.getByText('Hello Tom');
  expect(load).toHaveBeenCalledTimes(1);
});

test('a part that is out of reach is missing alone, says so, and comes when the network is back', async () => {
  vi.spyOn(logger, 'error').mockReturnValue();
  let isOnline = false;
  const Part = lazily(
    async () => {
      // The wording matters: an error that isn't recognised as a loading failure would be thrown
      // while drawing.
      if (!isOnline) throw new TypeError('Failed to fetch dynamically imported module: /part.js');
      return { Part: () => <p>The part</p> };
    },
    'Part',
    'wait',
  );
  render(
    <>
      <p>The run sheet</p>
      <Part />
    </>,
  );
  await screen.findByText(/needs the network/);
  screen.getByText('The run sheet');
  isOnline = true;
  // The event starts the next try at once, ahead of the pause of five seconds.
  act(() => void dispatchEvent(new Event('online')));
  await screen.findByText('The part');
  expect(screen.queryByText(/needs the network/)).toBeNull();
});

test('code that an update has removed comes only with a reload, and another page than ours is no update', async () => {
  vi.spyOn(logger, 'error').mockReturnValue();
  document.head.innerHTML = '<script type="module" src="/assets/index-1.js"></script>';
  const gone = async () => {
    throw new TypeError('Failed to fetch dynamically imported module: /part.js');
  };
  const page = vi.fn();
  vi.stubGlobal('fetch', async () => new Response(page()));
  // Only the first answer has the marker and lacks `index-1.js`, the script in this page's head,
  // so it alone asks for a reload. The second names the same script, and the third has no marker.
  for (const [body, text] of [
    ['<script>window.TARNHOLM = {};</script><script src="/assets/index-2.js"></script>', /Reload it/],
    ['<script>window.TARNHOLM = {};</script><script src="/assets/index-1.js"></script>', /needs the network/],
    ['<h1>Welcome to the hotel</h1>', /needs the network/],
  ] as const) {
    page.mockReturnValue(body);
    const Part = lazily(gone as () => Promise<{ Part: () => null }>, 'Part', 'wait');
    const { unmount } = render(<Part />);
    await screen.findByText(text);
    unmount();
  }
  vi.unstubAllGlobals();
  document.head.innerHTML = '';
});
