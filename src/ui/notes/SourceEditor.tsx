/*
 * A plain textarea that reports each change as a string; `value` or `defaultValue` passes through,
 * so the caller decides who holds the text.
 */
import type { ComponentProps } from 'react';
import { cn } from '../cn.ts';

type Props = Omit<ComponentProps<'textarea'>, 'onChange'> & {
  /**
   * Always false: no change here is an editor's own rewrite.
   */
  onChange?: (markdown: string, isOwnRewrite: false) => void;
};

/** A note's Markdown as it is stored. */
export const SourceEditor = ({ onChange, className, ...rest }: Props) => (
  <textarea
    aria-label="Markdown source"
    className={cn(
      'block size-full resize-none border border-line bg-page p-2 font-mono text-xs outline-none focus:border-accent',
      className,
    )}
    onChange={({ target }) => onChange?.(target.value, false)}
    {...rest}
  />
);
