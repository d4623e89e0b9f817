import type { ReactNode } from 'react';
import { cn } from './cn.ts';
import { ChevronDown, ChevronRight } from './icons.ts';

type DropDownIconProps = {
  opened?: boolean;
  onClick?: () => void;
  testId?: string;
  className?: string;
  children?: ReactNode;
};

/** The chevron of something that folds. What folds has a button of its own for the keyboard; this is its picture. */
export function DropDownIcon({ opened, onClick, testId, className, children }: DropDownIconProps) {
  const Chevron = opened ? ChevronDown : ChevronRight;
  return (
    <>
      <Chevron
        size={14}
        onClick={onClick && (() => onClick())}
        data-testid={testId}
        className={cn('shrink-0 text-muted', onClick && 'cursor-pointer', className)}
      />
      {children}
    </>
  );
}
