/*
 * Shows a colour as a swatch or an icon, and opens a palette from it to choose another. Only
 * whether the palette is open is kept here; the colour belongs to the parent, which hears of a
 * choice or a reset through `updateFunction` and has to pass the new value back in. A choice also
 * closes the palette, and so does a press outside or Escape, all by way of `close`.
 */
import { useRef, useState } from 'react';
import { IconButton } from './Button.tsx';
import { ColorPalette } from './ColorPalette.tsx';
import { cn } from './cn.ts';
import { notTwice } from './doubleClick.ts';
import { FloatingPopup } from './FloatingPopup.tsx';
import { Pipette, X } from './icons.ts';
import { useToolTip } from './useToolTip.tsx';

type ColorPickerProps = {
  currentColor?: string | null;
  /** Shown without a current colour, and set by the reset button. */
  defaultColor?: string;
  /** Told {`hex`} of the chosen colour; null where the colour may be empty and is reset. */
  updateFunction: (color: { hex: string } | null) => void;
  /**
   * Lets an empty colour be shown as a struck-out swatch instead of as `defaultColor`.
   */
  canBeNullOrUndefined?: boolean;
  hideReset?: boolean;
  /**
   * Also names the button for assistive technology, even with `mini`, where it isn't shown as
   * text.
   */
  label?: string;
  labelPosition?: 'left' | 'right';
  /** An icon in place of the swatch. */
  mini?: boolean;
  /**
   * Tooltip of the icon, and the button's spoken name in either form when there is no `label`.
   */
  miniTooltipText?: string;
  /** px */
  iconHeight?: number;
  /** Label, swatch and reset button take the full width. */
  justifyBetween?: boolean;
  disabled?: boolean;
  className?: string;
};

/** A colour that opens the palette. */
export function ColorPicker({
  currentColor,
  defaultColor,
  updateFunction,
  canBeNullOrUndefined = false,
  hideReset = false,
  label,
  labelPosition = 'left',
  mini = false,
  miniTooltipText = 'Select a color',
  iconHeight = 18,
  justifyBetween = false,
  disabled,
  className,
}: ColorPickerProps) {
  const [isOpen, setOpen] = useState(false);
  const button = useRef<HTMLButtonElement>(null);
  const palette = useRef<HTMLDivElement>(null);
  // Called in both forms, since hooks must run in the same order at each render; only the icon
  // gives it a text.
  const tip = useToolTip({ content: mini ? miniTooltipText : undefined });
  // An empty string counts as empty like null. Without `canBeNullOrUndefined` this stays false,
  // and the swatch falls back to `defaultColor`.
  const isEmpty = canBeNullOrUndefined && !currentColor;
  const close = () => {
    // Has to look while the palette is still in the page. The focus returns to the button only
    // from inside the palette; if a press outside has already taken it elsewhere, it stays there.
    if (palette.current?.contains(document.activeElement)) button.current?.focus();
    setOpen(false);
  };
  const text = label && !mini && <span className="min-w-0 truncate">{label}</span>;

  return (
    <span
      data-testid="color-picker"
      className={cn(
        'inline-flex min-h-6 items-center gap-1.5',
        justifyBetween && 'flex w-full justify-between',
        className,
      )}
    >
      {labelPosition === 'left' && text}
      <button
        ref={button}
        type="button"
        disabled={disabled}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        aria-label={label ?? miniTooltipText}
        aria-description={currentColor ?? (isEmpty ? 'No colour' : defaultColor)}
        data-testid="color-picker-current-color"
        onClick={notTwice(() => setOpen(!isOpen))}
        style={mini ? undefined : { backgroundColor: currentColor || (isEmpty ? 'transparent' : defaultColor) }}
        className={cn(
          'shrink-0 rounded-sm disabled:opacity-50',
          mini
            ? 'grid place-items-center p-0.5 text-muted hover:text-strong'
            : 'h-[calc(var(--field-height,24px)-4px)] w-9 border border-line',
        )}
        {...tip.anchor}
      >
        {mini && <Pipette size={iconHeight} aria-hidden />}
        {!mini && isEmpty && (
          <svg viewBox="0 0 100 100" preserveAspectRatio="none" className="size-full" aria-hidden>
            <path d="M0 100L100 0" className="stroke-error" strokeWidth={6} />
          </svg>
        )}
      </button>
      {tip.toolTip}
      {!hideReset && (
        <IconButton
          icon={X}
          small
          label="Reset color"
          isBesideField
          testId="reset-color"
          disabled={disabled}
          onClick={() => {
            // Null goes before `defaultColor` where both are possible; with neither, nothing is
            // called.
            if (canBeNullOrUndefined) updateFunction(null);
            else if (defaultColor) updateFunction({ hex: defaultColor });
          }}
        />
      )}
      {labelPosition === 'right' && text}
      <FloatingPopup
        open={isOpen}
        floatingPositionRef={button}
        onClickOutside={close}
        className="overflow-visible p-0"
        label="Colours"
      >
        <div ref={palette} onPointerDown={(event) => event.stopPropagation()}>
          <ColorPalette
            value={currentColor}
            onChange={(hex) => {
              // The palette gives a bare string, while the parent expects it wrapped as `hex`.
              updateFunction({ hex });
              close();
            }}
          />
        </div>
      </FloatingPopup>
    </span>
  );
}
