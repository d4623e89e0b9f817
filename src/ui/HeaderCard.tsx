/*
 * A bordered column for whatever it is given; `clsx` only appends `className`, without removing
 * classes it contradicts.
 */
import { clsx } from 'clsx';
import type { ReactNode } from 'react';

export const HeaderCard = ({ children, className }: { children?: ReactNode; className?: string }) => (
  <div className={clsx('flex flex-col rounded-sm border border-line bg-surface p-2', className)}>{children}</div>
);
