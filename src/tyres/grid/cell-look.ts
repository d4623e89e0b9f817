import { cn } from '../../ui/cn.ts';

/** Four of them fit a row. The one with the focus is seen from a step away. */
export const cellField = (isRefused = false) =>
  cn(
    'block h-[19px] w-full min-w-0 rounded-[2px] border border-line bg-field px-1 text-xs leading-none text-strong outline-none',
    'focus:relative focus:z-1 focus:border-accent focus:bg-accent-soft focus:ring-2 focus:ring-accent',
    isRefused && 'border-error ring-1 ring-error focus:border-error focus:ring-error',
  );
