import type { ComponentType } from 'react';
import { lazily } from '../ui/lazily.tsx';
import { LoadingText } from './LoadingText.tsx';

// Nobody needs to read it when the code is there at once.
const wait = <LoadingText classNames="p-6 text-xl transition-opacity delay-150 starting:opacity-0" />;

/** A screen, whose code is loaded when it is first drawn. */
export const screen = <Name extends string, Props extends object>(
  load: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
) => lazily(load, name, wait);
