import { flushSync } from 'react-dom';
import { queryClient } from '../../api/queryClient.ts';
import { showPrimaryNotification } from '../../frame/base/notifications.tsx';
import { waiting } from './useVisibleOnce.ts';

/** Milliseconds for which the next ones wait at most. */
const PATIENCE = 3000;
const AT_ONCE = 2;

const whenIdle = window.requestIdleCallback ?? setTimeout;
const idle = () => new Promise((resolve) => whenIdle(resolve));

/** Until the answers of the server are there, and drawn. */
async function settle() {
  const end = performance.now() + PATIENCE;
  do await idle();
  while (queryClient.isFetching() && performance.now() < end);
  await idle();
}

let drawing: Promise<void> | undefined;

/** Draws what has not come near the screen so far: a little at a time, so that the page goes on answering. */
async function drawEverything() {
  await settle();
  while (waiting.size) {
    for (const show of [...waiting.values()].slice(0, AT_ONCE)) show();
    await settle();
  }
}

let isPrinting = false;

/** Is the page on its way to paper, without the time to draw anything later? */
export const isForPaper = () => isPrinting;

// Who searches or prints the page means all of it.
addEventListener('keydown', (event) => {
  const { ctrlKey, metaKey, shiftKey, altKey, key } = event;
  if (!(ctrlKey || metaKey) || shiftKey || altKey || (key !== 'f' && key !== 'p')) return;
  const isReady = !waiting.size && !queryClient.isFetching();
  if (isReady) return;
  drawing ??= drawEverything().finally(() => {
    drawing = undefined;
  });
  if (key === 'f') return;
  event.preventDefault();
  const notice = setTimeout(showPrimaryNotification, PATIENCE, 'Reading all runs before they are printed...');
  void drawing.then(() => {
    clearTimeout(notice);
    print();
  });
});

// The browser's own menu prints at once what is there.
addEventListener('beforeprint', () => {
  isPrinting = true;
  flushSync(() => {
    for (const show of waiting.values()) show();
  });
});
addEventListener('afterprint', () => {
  isPrinting = false;
});
