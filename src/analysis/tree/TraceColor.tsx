import type { ComponentProps } from 'react';
import { cn } from '../../ui/cn.ts';
import { useToolTip } from '../../ui/useToolTip.tsx';

/** The colour in which something is drawn; an empty frame while it isn't. */
export const Swatch = ({ color }: { color?: string }) => (
  <span
    aria-hidden
    style={{ backgroundColor: color }}
    className={cn('block size-3 shrink-0 rounded-sm', !color && 'border border-line')}
  />
);

type SwatchButtonProps = ComponentProps<'button'> & { label: string; color?: string };

export function SwatchButton({ label, color, ...rest }: SwatchButtonProps) {
  const tip = useToolTip({ content: label });
  return (
    <>
      <button
        type="button"
        aria-label={label}
        className="grid size-6 shrink-0 place-items-center rounded-sm enabled:hover:bg-hover disabled:opacity-40"
        {...rest}
        {...tip.anchor}
      >
        <Swatch color={color} />
      </button>
      {tip.toolTip}
    </>
  );
}

/** A text in the colour of its trace that can be read on light and dark ground, however pale or dark that colour is. */
export const textColor = (color: string | undefined) =>
  color ? { color: `color-mix(in oklab, ${color} 45%, var(--color-text))` } : undefined;
