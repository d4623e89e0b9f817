import type { Protocol } from './protocol.ts';

interface Options {
  protocol: Protocol;
  mainFrame: string;
  mayClose(): boolean;
}

/** Another page that comes within this time is what the question was about; after it, nothing came. */
const longestLeaving = 5000;

/**
 * A window that closes asks its page first. So does a page that is loaded anew or leads elsewhere, which is no closing:
 * the browser tells of that just before.
 */
export function watchClosing({ protocol, mainFrame, mayClose }: Options) {
  let leftAt = Number.NEGATIVE_INFINITY;
  function leave({ frameId, navigationType = '', disposition = 'currentTab' }: Record<string, string>) {
    const isHere = frameId === mainFrame && disposition === 'currentTab' && !/sameDocument/i.test(navigationType);
    if (isHere) leftAt = performance.now();
  }
  protocol.on('Page.frameRequestedNavigation', leave);
  protocol.on('Page.frameStartedNavigating', leave);
  const arrive = (frameId: string) => {
    if (frameId === mainFrame) leftAt = Number.NEGATIVE_INFINITY;
  };
  protocol.on('Page.frameNavigated', ({ frame }) => arrive(frame.id));
  protocol.on('Page.frameStoppedLoading', ({ frameId }) => arrive(frameId));

  protocol.on('Page.javascriptDialogOpening', ({ type }, session) => {
    // The page's own questions are the browser's to show.
    if (type !== 'beforeunload') return;
    const accept = performance.now() - leftAt < longestLeaving || mayClose();
    protocol.send('Page.handleJavaScriptDialog', { accept }, session).catch(() => {});
  });
}
