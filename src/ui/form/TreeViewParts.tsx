import type { ComponentProps, ReactElement } from 'react';
import { IconButton } from '../Button.tsx';
import { cn } from '../cn.ts';
import { isSecondClick } from '../doubleClick.ts';
import { X } from '../icons.ts';

export const TreeViewWrapper = ({ className, ...rest }: ComponentProps<'div'>) => (
  <div className={cn('flex w-full min-w-0 flex-col', className)} {...rest} />
);

export const TreeViewInputWrapper = ({ className, ...rest }: ComponentProps<'div'>) => (
  <div
    className={cn(
      'flex min-h-7 w-full items-stretch rounded-sm border border-line border-b-off bg-[var(--field-ground,var(--color-field))] text-[length:var(--field-text,inherit)] text-text',
      'focus-within:border-accent focus-within:ring-1 focus-within:ring-accent',
      className,
    )}
    {...rest}
  />
);

export const TreeViewDropDownWrapper = ({ className, ...rest }: ComponentProps<'div'>) => (
  <div className={cn('flex flex-col', className)} {...rest} />
);

type SelectedItemPillProps = {
  text: string;
  /** The last words of a path tell the item: where room is short, its beginning is cut off. */
  isPath?: boolean;
  remove?: () => void;
  testid?: string;
};

export const SelectedItemPill = ({ text, isPath, remove, testid }: SelectedItemPillProps) => (
  <span
    data-testid={testid}
    data-pill
    className="inline-flex h-5 max-w-full min-w-0 items-center gap-1 rounded-sm bg-strip px-1.5 text-xs font-semibold text-strong"
  >
    <span className="truncate" dir={isPath ? 'rtl' : undefined} title={isPath ? text : undefined}>
      {isPath ? <bdi dir="ltr">{text}</bdi> : text}
    </span>
    {remove && (
      <IconButton
        icon={X}
        label={`Remove ${text}`}
        toolTip=""
        small
        // The list removes by keyboard, too.
        isBesideField
        // It hears of the second click, too.
        addsOne={false}
        onClick={(event) => {
          // The frame around it opens the list.
          event.stopPropagation();
          // The next pill has come under the pointer.
          if (!isSecondClick(event)) remove();
        }}
        className="-mr-1"
      />
    )}
  </span>
);

type PillAreaProps = ComponentProps<'div'> & { pills: readonly ReactElement[] };

/** Pills, and after them the field for typing: where one line is in sight, it has the last pill, too. See `usePillFrame`. */
export const PillArea = ({ pills, className, children, ...rest }: PillAreaProps) => (
  <div
    className={cn('flex min-w-0 flex-1 flex-wrap content-start items-center gap-1 overflow-y-auto', className)}
    {...rest}
  >
    {pills.slice(0, -1)}
    <span className="flex max-w-full grow flex-wrap items-center gap-1">
      {pills.at(-1)}
      {children}
    </span>
  </div>
);
