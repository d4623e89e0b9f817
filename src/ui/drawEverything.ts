import { flushSync } from 'react-dom';
import { create } from 'zustand';
import { queryClient } from '../api/queryClient.ts';
import { showPrimaryNotification } from '../frame/base/notifications.tsx';
import { settle } from './settle.ts';
import { waiting } from './useVisibleOnce.ts';

/** Milliseconds for which the next ones wait at most. */
const PATIENCE = 3000;
/** Milliseconds for which paper waits at most for what comes last. */
const LAST = 15_000;
let drawing: Promise<void> | undefined;

/** A slow machine asks for what is missing only when it has drawn its place: for a moment nothing seems to be on its way. */
const isIncomplete = () =>
  [...document.querySelectorAll('main [data-loading]')].some((place) => place.checkVisibility());

/** Draws what has not come near the screen so far: a little at a time, so that the page goes on answering. */
async function drawEverything() {
  await settle(PATIENCE);
  while (waiting.size) {
    const [{ localName: kind }] = waiting.keys();
    const alike = [...waiting].filter(([{ localName }]) => localName === kind);
    // Rows of a table are small, and run sheets are not.
    for (const [, show] of alike.slice(0, kind === 'tr' ? 50 : 2)) show();
    await settle(PATIENCE);
  }
  const end = performance.now() + LAST;
  while (isIncomplete() && performance.now() < end) await settle(PATIENCE);
}

/** Is the page on its way to paper, without the time to draw anything later? */
export const useIsForPaper = create(() => false);

// Who searches or prints the page means all of it.
addEventListener('keydown', (event) => {
  const { ctrlKey, metaKey, shiftKey, altKey } = event;
  const key = event.key.toLowerCase();
  if (!(ctrlKey || metaKey) || shiftKey || altKey || (key !== 'f' && key !== 'p')) return;
  const isReady = !waiting.size && !queryClient.isFetching() && !isIncomplete();
  if (isReady) return;
  drawing ??= drawEverything().finally(() => {
    drawing = undefined;
  });
  if (key === 'f') return;
  event.preventDefault();
  const saying = setTimeout(showPrimaryNotification, PATIENCE, 'Reading all runs before they are printed...');
  void drawing.then(() => {
    clearTimeout(saying);
    print();
  });
});

const notice = document.createElement('p');
notice.className = 'border border-line p-2';
notice.textContent =
  'Some of this had not been read yet when it was printed. Print it with Ctrl+P, which reads everything first.';

// The browser's own menu prints at once what is there.
addEventListener('beforeprint', () => {
  flushSync(() => {
    useIsForPaper.setState(true, true);
    for (const show of waiting.values()) show();
  });
  if (queryClient.isFetching({ predicate: ({ state }) => state.data === undefined })) document.body.prepend(notice);
});
addEventListener('afterprint', () => {
  notice.remove();
  useIsForPaper.setState(false, true);
});
