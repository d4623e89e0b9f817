/*
 * A foldable title's button that keeps no state of its own: a click only hands the opposite of
 * `isOpen` to `setOpen`, so the owner may turn the change down.
 */
import type { ReactNode } from 'react';
import { cn } from './cn.ts';
import { DropDownIcon } from './DropDownIcon.tsx';

type FoldButtonProps = { isOpen: boolean; setOpen: (open: boolean) => void; className?: string; children?: ReactNode };

/** The title of something that folds, which opens and closes it. */
export const FoldButton = ({ isOpen, setOpen, className, children }: FoldButtonProps) => (
  <button
    type="button"
    aria-expanded={isOpen}
    onClick={() => setOpen(!isOpen)}
    className={cn('flex min-h-5 items-center gap-1 text-left hover:bg-hover', className)}
  >
    <DropDownIcon opened={isOpen} />
    {children}
  </button>
);
