import type { ComponentType, ReactNode } from 'react';
import { lazily as lazyPart } from '../ui/lazily.tsx';
import { LoadingText } from './LoadingText.tsx';

export type { LazyComponent } from '../ui/lazily.tsx';

// Nobody needs to read it when the code is there at once.
const wait = <LoadingText classNames="p-6 text-xl transition-opacity delay-150 starting:opacity-0" />;

/** A screen, or a part of one, whose code is loaded when it is first drawn. */
export const lazily = <Name extends string, Props extends object>(
  load: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
  waiting: ReactNode = wait,
) => lazyPart(load, name, waiting);
