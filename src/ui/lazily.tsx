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
    const [{ error, tries }, setState] = useState<{ error?: unknown; tries: number }>({ tries: 0 });
    const isWaiting = !Loaded;
    useEffect(() => {
      // The code may have come since this was drawn.
      if (!isWaiting) return;
      let isGone = false;
      let pause: ReturnType<typeof setTimeout> | undefined;
      const again = () => setState(({ error }) => ({ error, tries: tries + 1 }));
      prepare().then(
        () => isGone || setState({ tries }),
        (error) => {
          if (isGone) return;
          logger.error(`"${name}" could not be loaded`, error);
          setState({ error, tries });
          if (!isOutOfReach(error)) return;
          if (waiting === null) showPrimaryNotification(MISSING);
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
    if (!isOutOfReach(error)) throw error;
    return waiting === null ? null : <WarningMessage level="yellow" condensed text={MISSING} classNames="m-2" />;
  }
  return Object.assign(Lazy, { prepare });
}

const MISSING = 'This part of the page needs the network. It comes as soon as that is back.';
