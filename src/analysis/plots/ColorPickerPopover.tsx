/*
 * Shows a colour palette in a popup next to the spot that was clicked. An invisible span is placed
 * at that spot, and the popup takes it as its anchor. The chosen colour goes straight to `onColor`
 * without closing the popup; the close button and a click outside do that through `setVisible`.
 */
import { useState } from 'react';
import { Button, IconButton } from '../../ui/Button.tsx';
import { ColorPalette } from '../../ui/ColorPalette.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { FloatingPopup } from '../../ui/FloatingPopup.tsx';
import { DropletOff, X } from '../../ui/icons.ts';
import { Portal } from '../../ui/Portal.tsx';

type Props = {
  color?: string | null;
  onColor: (hex: string) => void;
  /** Where the person has clicked, in the window */
  x: number;
  y: number;
  setVisible: (isVisible: boolean) => void;
  /** Given only for a colour that was set by hand. */
  onReset?: () => void;
};

/** The colours for a run or a simulation result, beside the pointer. */
export function ColorPickerPopover({ color, onColor, x, y, setVisible, onReset }: Props) {
  // State instead of a ref: the span exists only after the first render, and setting it causes
  // another one in which the popup gets its anchor.
  const [pointer, setPointer] = useState<HTMLElement | null>(null);
  const close = () => setVisible(false);
  // The anchor lies 25 pixels right of the click, so a click at x = 100 puts it at 125.
  return (
    <>
      <Portal>
        <span ref={setPointer} className="fixed" style={{ left: x + 25, top: y }} />
      </Portal>
      <FloatingPopup open floatingPositionRef={pointer} onClickOutside={close} label="Select color" className="p-2">
        <div className="mb-1.5 flex items-center gap-2">
          <h3 className="flex-1 font-semibold text-strong">Select color</h3>
          {onReset && (
            <CustomTooltipWrapper content="Clear the manual color, so this follows the coloring method again">
              <Button icon={DropletOff} className="h-6 px-1.5 text-xs" onClick={onReset}>
                Auto
              </Button>
            </CustomTooltipWrapper>
          )}
          <IconButton icon={X} label="Close" onClick={close} />
        </div>
        <ColorPalette value={color} onChange={onColor} />
      </FloatingPopup>
    </>
  );
}
