/*
 * Shows the current colour as a swatch button that opens a palette in a popup, with a second
 * button to clear it. The colour itself belongs to the parent: picking and clearing only report
 * through `onChange`, and just the open state is kept here. Swatch, clear button and palette count
 * as one field, so `close` hands the focus back to the swatch and `leave` reports a blur only when
 * the focus goes outside them all.
 */
import { type FocusEvent, useRef, useState } from 'react';
import { getContrastYIQ } from '../../domain/colours.ts';
import { Spinner } from '../Button.tsx';
import { besideField } from '../besideField.ts';
import { ColorPalette } from '../ColorPalette.tsx';
import { cn } from '../cn.ts';
import { FloatingPopup } from '../FloatingPopup.tsx';
import { X } from '../icons.ts';
import { PlainBase } from './PlainBase.tsx';
import { plainBaseClasses } from './plainBaseClasses.ts';
import { type PlainControlProps, usePlainControl } from './usePlainControl.ts';

export type PlainColorPickerProps = PlainControlProps & {
  value?: string | null;
  /** shown while `value` is absent */
  defaultValue?: string | null;
  /** a colour of the palette, or null when cleared */
  onChange?: (color: string | null) => void;
  onBlur?: () => void;
};

export function PlainColorPicker(props: PlainColorPickerProps) {
  const { settings, element } = usePlainControl(props);
  const [isOpen, setIsOpen] = useState(false);
  // State and not a ref, because the popup is positioned by this element and needs a render once
  // it exists.
  const [area, setArea] = useState<HTMLSpanElement | null>(null);
  const swatch = useRef<HTMLButtonElement>(null);
  const palette = useRef<HTMLDivElement>(null);
  // A `value` of null falls back to `defaultValue` just as undefined does.
  const color = props.value ?? props.defaultValue;
  const isBlocked = settings.disabled || settings.loading || props.readOnly;

  const close = () => {
    // Must come before the popup closes, as the focus would be lost with the focused palette
    // entry. When a click outside has already moved the focus elsewhere, it stays there.
    if (palette.current?.contains(document.activeElement)) swatch.current?.focus();
    setIsOpen(false);
  };
  // React's blur event bubbles, so this hears each control inside. The palette is asked separately
  // from the area, so moving between swatch and popup is no blur wherever the popup is rendered.
  // With no next element, `relatedTarget` is null, neither contains it, and `onBlur` is called.
  const leave = (event: FocusEvent) => {
    const next = event.relatedTarget;
    if (!area?.contains(next) && !palette.current?.contains(next)) props.onBlur?.();
  };

  return (
    <PlainBase {...settings} inputWrapperRef={setArea}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: hears the focus leave the controls inside */}
      <span onBlur={leave} className="flex p-0!">
        <button
          {...element}
          ref={swatch}
          type="button"
          disabled={isBlocked}
          aria-haspopup="dialog"
          aria-expanded={isOpen}
          aria-description={[element['aria-description'], color ?? 'No colour'].filter(Boolean).join(', ')}
          onClick={() => (isOpen ? close() : setIsOpen(true))}
          style={color ? { backgroundColor: color, color: getContrastYIQ(color) } : undefined}
          className={cn(
            'relative grid flex-1 place-items-center outline-none',
            !color && 'border-r border-line',
            plainBaseClasses.spacing[settings.spacing],
            plainBaseClasses.keepHeightWhenNotEmpty,
          )}
        >
          {!color && (
            <svg viewBox="0 0 100 100" preserveAspectRatio="none" aria-hidden className="absolute inset-0 size-full">
              <path d="M0 100L100 0" className="stroke-error" strokeWidth={5} />
            </svg>
          )}
          {settings.loading && (
            <span className="absolute">
              <Spinner />
            </span>
          )}
        </button>
        <button
          type="button"
          aria-label="Clear"
          {...besideField}
          disabled={isBlocked || !color}
          onClick={() => {
            // There is nothing more to clear, and the focus would go with it.
            swatch.current?.focus();
            props.onChange?.(null);
          }}
          className="grid aspect-square place-items-center px-1 enabled:hover:bg-hover disabled:text-off"
        >
          <X aria-hidden className={settings.size === 'sm' ? 'size-3' : 'size-3.5'} />
        </button>
        <FloatingPopup
          open={isOpen && !isBlocked}
          floatingPositionRef={area}
          onClickOutside={close}
          className="overflow-visible p-0"
          label="Colours"
        >
          <div ref={palette}>
            <ColorPalette
              value={props.value}
              onChange={(next) => {
                // The choice is reported first, then `close` moves the focus from the palette back
                // to the swatch.
                props.onChange?.(next);
                close();
              }}
            />
          </div>
        </FloatingPopup>
      </span>
    </PlainBase>
  );
}
