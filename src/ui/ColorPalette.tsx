/*
 * Draws the colours as one group of buttons with a single tab stop, from which the arrow keys move
 * the focus. Position in the flat list decides everything: the column, the spoken name and the
 * target of each arrow. Moving the focus chooses nothing; only a click reports a colour.
 */
import { type KeyboardEvent, useEffect, useRef } from 'react';
import { getContrastYIQ } from '../domain/colours.ts';
import { cn } from './cn.ts';
import { colorPickerColorOptions, colorPickerHueNames } from './colorPickerColorOptions.ts';
import { Check } from './icons.ts';

/**
 * The first hue's length is taken for all, so each hue needs as many shades, and as many as the
 * grid has rows.
 */
const shades = colorPickerColorOptions[0].length;
const colors = colorPickerColorOptions.flat();
const steps: Record<string, number> = { ArrowUp: -1, ArrowDown: 1, ArrowLeft: -shades, ArrowRight: shades };

/** Every hue is a column, its darkest shade on top; the arrow keys walk through it. */
export function ColorPalette({ value, onChange }: { value?: string | null; onChange: (color: string) => void }) {
  const grid = useRef<HTMLDivElement>(null);
  // An unknown or missing colour gives -1, raised to 0, so that one button can always be reached
  // by Tab.
  const first = Math.max(0, colors.indexOf(value ?? ''));
  // Needs the buttons to be the grid's direct children, in the order of `colors`; an index outside
  // the list leaves the focus alone.
  const focus = (index: number) => (grid.current?.children[index] as HTMLElement | undefined)?.focus();
  // Keeps the function of the first render, so a later `value` doesn't pull the focus away.
  const start = useRef(() => focus(first));
  // One turn later: only then the panel around it has its place.
  useEffect(() => {
    const timer = setTimeout(start.current);
    return () => clearTimeout(timer);
  }, []);

  const walk = (event: KeyboardEvent, index: number) => {
    if (!(event.key in steps)) return;
    event.preventDefault();
    // With five shades, ArrowRight goes from 7 to 12, the same shade of the next hue; ArrowDown
    // goes from 4 to 5, the top of the next column.
    focus(index + steps[event.key]);
  };

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out as a grid of columns
    <div ref={grid} role="group" aria-label="Colours" className="grid grid-flow-col grid-rows-5 gap-px">
      {colors.map((color, index) => (
        <button
          key={color}
          type="button"
          tabIndex={index === first ? 0 : -1}
          aria-label={`${colorPickerHueNames[Math.floor(index / shades)]} ${(index % shades) + 1}`}
          aria-pressed={color === value}
          title={color}
          data-testid={`color-picker-${color}`}
          onClick={() => onChange(color)}
          onKeyDown={(event) => walk(event, index)}
          style={{ backgroundColor: color, color: getContrastYIQ(color) }}
          className={cn(
            'grid size-6 place-items-center border-white hover:z-1 hover:scale-150 hover:border',
            'focus-visible:z-1 focus-visible:scale-150 focus-visible:border focus-visible:outline-1',
          )}
        >
          {color === value && <Check aria-hidden className="size-3.5" />}
        </button>
      ))}
    </div>
  );
}
