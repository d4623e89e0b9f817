/*
 * Draws the nested boxes from props alone, without state or data access, so that callers can
 * combine them freely. Colours that are known only at run time go in as inline styles, while
 * everything fixed is a class. Many boxes carry `min-w-0`, because a flex item otherwise refuses
 * to become narrower than its content and a long text would widen the sheet.
 */
import type { CSSProperties, ReactNode } from 'react';
import { getContrastYIQ } from '../domain/colours.ts';
import { cn } from '../ui/cn.ts';

type Children = { children?: ReactNode };

// The boxes of which every setup sheet is made: a component of the car, with its title, groups and rows.

export const CarComponentWrapper = ({ borderColor, children }: Children & { borderColor?: string | null }) => (
  <section
    className={cn(
      'flex h-full min-w-0 flex-col border border-line-soft bg-surface print:break-inside-avoid',
      borderColor && 'border-2',
    )}
    style={{ borderColor: borderColor || undefined }}
  >
    {children}
  </section>
);

interface CarComponentTitleProps extends Children {
  leftAction?: ReactNode;
  rightAction?: ReactNode;
  backgroundColor?: string | null;
}

/**
 * The outer two slots are there even when empty and grow equally, which keeps the title in the
 * middle when only one side has an action. With a background colour, the text colour is worked out
 * to contrast with it; without one, the class decides.
 */
export const CarComponentTitle = ({ leftAction, rightAction, backgroundColor, children }: CarComponentTitleProps) => (
  <header
    className="flex min-h-6 shrink-0 items-center gap-1 border-b border-line-soft px-2 text-xs font-semibold text-strong"
    style={backgroundColor ? { backgroundColor, color: getContrastYIQ(backgroundColor) } : undefined}
  >
    <div className="flex flex-1 justify-start">{leftAction}</div>
    <div className="flex min-w-0 justify-center">{children}</div>
    <div className="flex flex-1 justify-end">{rightAction}</div>
  </header>
);

/**
 * The first and last group drop their outer line, so that it doesn't double up with the edge of
 * the box around them.
 */
export const CarComponentGroupWrapper = ({ children }: Children) => (
  <div className="my-1 flex border-y border-line-soft first:border-t-0 last:border-b-0">{children}</div>
);

/** The name of a group, along its side. */
export const CarComponentGroupLabel = ({ children }: Children) =>
  children && (
    <div className="flex w-5 shrink-0 items-center justify-center overflow-hidden">
      <span className="rotate-180 text-2xs whitespace-nowrap text-muted [writing-mode:vertical-rl]">{children}</span>
    </div>
  );

/**
 * Without a visible border the line turns transparent instead of going away, so its width remains
 * and the contents of neighbouring groups stay aligned.
 */
export const CarComponentGroupBox = ({ showBorder = true, children }: Children & { showBorder?: boolean }) => (
  <div className={cn('min-w-0 grow border-l', showBorder ? 'border-line-soft' : 'border-transparent')}>{children}</div>
);

export const CarComponentBox = ({ children }: Children) => <div className="min-w-0 grow p-1">{children}</div>;

export const CarComponentRow = ({ className, children }: Children & { className?: string }) => (
  <div className={cn('mb-0.5 flex min-w-0 items-center gap-1 px-1', className)}>{children}</div>
);

interface CarComponentItemLabelProps extends Children {
  textAlign?: CSSProperties['textAlign'];
}

/**
 * The text stays on one line and is cut off with an ellipsis where the box is too narrow.
 */
export const CarComponentItemLabel = ({ textAlign = 'center', children }: CarComponentItemLabelProps) => (
  <div className="truncate text-xs text-muted" style={{ textAlign }}>
    {children}
  </div>
);
