import { type ComponentType, type ReactNode, useEffect, useState } from 'react';
import { LoadingText } from './LoadingText.tsx';

/** A component whose code is loaded when it is first drawn, or already when `prepare` is called. */
export type LazyComponent<Props = object> = ComponentType<Props> & { prepare: () => Promise<void> };

// Nobody needs to read it when the code is there at once.
const wait = <LoadingText classNames="p-6 text-xl transition-opacity delay-150 starting:opacity-0" />;

/**
 * In place of React's own `lazy`, which shows a component 0.3 s after its loading text at the earliest. A failure reaches
 * the error boundary, and the next drawing tries again.
 */
export function lazily<Name extends string, Props extends object>(
  load: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
  waiting: ReactNode = wait,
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

  function Lazy(props: Props) {
    const [state, setState] = useState<{ error?: unknown }>({});
    const isWaiting = !Loaded;
    useEffect(() => {
      // The code may have come since this was drawn.
      if (isWaiting)
        prepare().then(
          () => setState({}),
          (error) => setState({ error }),
        );
    }, [isWaiting]);
    if (state.error) throw state.error;
    return Loaded ? <Loaded {...props} /> : waiting;
  }
  return Object.assign(Lazy, { prepare });
}
