import { type ComponentType, type ReactNode, useEffect, useState } from 'react';
import { logger } from '../frame/base/log.ts';
import { showPrimaryNotification } from '../frame/base/notifications.tsx';
import { WarningMessage } from './WarningMessage.tsx';

/** A component whose code is loaded when it is first drawn, or already when `prepare` is called. */
export type LazyComponent<Props = object> = ComponentType<Props> & { prepare: () => Promise<void> };

/** In the words of the browsers. Any other error is a fault of the code, which the next try wouldn't mend. */
const isOutOfReach = (error: unknown) =>
  error instanceof Error &&
  /dynamically imported module|Importing a module script|Unable to preload/.test(error.message);

const MISSING = 'This part of the page needs the network. It comes as soon as that is back.';
const REPLACED = 'VELMORA was updated after this page was opened. Reload it to see this part.';

/**
 * Why code is out of reach. The files of a version go when the next one comes, and no network brings them back. Other pages
 * may answer here, too, such as that of a hotel's network.
 */
async function reasonWhy(): Promise<string> {
  const entry = document.querySelector('script[type="module"][src]')?.getAttribute('src');
  if (!entry) return MISSING;
  try {
    const answer = await fetch(location.pathname, { cache: 'no-store', signal: AbortSignal.timeout(2_000) });
    const page = await answer.text();
    return page.includes('window.TARNHOLM') && !page.includes(entry) ? REPLACED : MISSING;
  } catch {
    return MISSING;
  }
}

/** Milliseconds between two tries, and after the start until the page has time for what it may need later. */
const PAUSE = 5_000;

/**
 * In place of React's own `lazy`, which shows a component 0.3 s after its loading text at the earliest. Where the code is
 * out of reach, only this part of the page is missing. It says so, and tries again by itself.
 *
 * Dialogs and tooltips, which have nothing to show while they wait (`null`), are loaded before anybody asks for them:
 * some are needed just when the network is gone.
 */
export function lazily<Name extends string, Props extends object>(
  load: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
  waiting: ReactNode,
): LazyComponent<Props> {
  let Loaded: ComponentType<Props> | undefined;
  let loading: Promise<void> | undefined;

  function prepare() {
    loading ??= load().then(
      (module) => {
        Loaded = module[name];
      },
      (error) => {
        loading = undefined;
        throw error;
      },
    );
    return loading;
  }
  if (waiting === null && 'requestIdleCallback' in window)
    setTimeout(() => requestIdleCallback(() => void prepare().catch(() => {})), PAUSE);

  function Lazy(props: Props) {
    const [{ error, reason, tries }, setState] = useState<{ error?: unknown; reason?: string; tries: number }>({
      tries: 0,
    });
    const isWaiting = !Loaded;
    useEffect(() => {
      // The code may have come since this was drawn.
      if (!isWaiting) return;
      let isGone = false;
      let pause: ReturnType<typeof setTimeout> | undefined;
      const again = () => setState((state) => ({ ...state, tries: tries + 1 }));
      prepare().then(
        () => isGone || setState({ tries }),
        async (error) => {
          if (isGone) return;
          logger.error(`"${name}" could not be loaded`, error);
          const reason = isOutOfReach(error) ? await reasonWhy() : undefined;
          if (isGone) return;
          setState({ error, reason, tries });
          if (!reason) return;
          if (waiting === null) showPrimaryNotification(reason);
          pause = setTimeout(again, PAUSE);
          addEventListener('online', again);
        },
      );
      return () => {
        isGone = true;
        clearTimeout(pause);
        removeEventListener('online', again);
      };
    }, [isWaiting, tries]);
    if (Loaded) return <Loaded {...props} />;
    if (!error) return waiting;
    if (!reason) throw error;
    return waiting === null ? null : <WarningMessage level="yellow" condensed text={reason} classNames="m-2" />;
  }
  return Object.assign(Lazy, { prepare });
}
