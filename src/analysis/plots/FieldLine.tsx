import type { ComponentProps } from 'react';
import { cn } from '../../ui/cn.ts';

type Props = ComponentProps<'div'> & {
  /** Widths of the fields, as of a grid's columns */
  columns: string;
};

/** Fields side by side, which line up with those of other lines; a small window breaks the line. */
export const FieldLine = ({ columns, className, ...rest }: Props) => (
  <div
    className={cn(
      'grid items-end gap-2 max-lg:flex max-lg:flex-wrap max-lg:[&>:not(button)]:min-w-24 max-lg:[&>:not(button)]:flex-1',
      className,
    )}
    style={{ gridTemplateColumns: columns }}
    {...rest}
  />
);
