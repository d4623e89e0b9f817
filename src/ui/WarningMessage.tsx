import type { ReactNode } from 'react';
import { cn } from './cn.ts';
import { CircleCheck, Info, TriangleAlert } from './icons.ts';

/** Tinted ground, text and border of each level, also for smaller marks that say the same. */
export const levelClasses = {
  red: 'border-error/30 bg-error-soft text-error',
  yellow: 'border-warning/30 bg-warning-soft text-warning',
  neutral: 'border-accent/30 bg-accent-soft text-accent',
  success: 'border-success/30 bg-success-soft text-success',
} as const;

const icons = { red: TriangleAlert, yellow: TriangleAlert, neutral: Info, success: CircleCheck };

type WarningMessageProps = {
  level?: keyof typeof levelClasses;
  text?: ReactNode;
  children?: ReactNode;
  /** less space inside, or a class for it */
  condensed?: boolean | string;
  /** px */
  iconSize?: number;
  /** a class for the size of `text` */
  textSize?: string;
  /** Covers its positioned parent, as after a render failure. */
  isFullPageError?: boolean;
  isFullWidth?: boolean;
  classNames?: string;
  /** Stands there from the start, so nobody has to be called to it. */
  isFixed?: boolean;
  testid?: string;
};

export function WarningMessage({
  level = 'red',
  text,
  children,
  condensed,
  iconSize = 16,
  textSize,
  isFullPageError,
  isFullWidth,
  classNames,
  isFixed,
  testid,
}: WarningMessageProps) {
  const Glyph = icons[level];
  const message = text ?? (children ? undefined : 'An unexpected error occurred.');
  return (
    <div
      role={isFixed ? 'note' : level === 'red' || level === 'yellow' ? 'alert' : 'status'}
      data-testid={testid}
      className={cn(
        'mx-auto flex w-fit items-center justify-center rounded-sm border p-3 text-center',
        levelClasses[level],
        condensed === true ? 'p-2' : condensed,
        isFullWidth && 'w-full',
        isFullPageError && 'absolute inset-0 z-999 w-auto',
        classNames,
      )}
    >
      <Glyph aria-hidden size={iconSize} className="mr-2 shrink-0" />
      {message && <span className={textSize}>{message}</span>}
      {children}
    </div>
  );
}
