import type { ComponentProps } from 'react';
import { IconButton } from '../Button.tsx';
import { cn } from '../cn.ts';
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
    className="inline-flex h-5 max-w-full items-center gap-1 rounded-sm bg-strip px-1.5 text-xs font-semibold text-strong"
  >
    <span className="truncate" dir={isPath ? 'rtl' : undefined} title={isPath ? text : undefined}>
      {isPath ? <bdi dir="ltr">{text}</bdi> : text}
    </span>
    {remove && <IconButton icon={X} label={`Remove ${text}`} toolTip="" small onClick={remove} className="-mr-1" />}
  </span>
);
