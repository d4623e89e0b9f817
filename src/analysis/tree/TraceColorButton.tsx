import { ColorPickerPopover } from '../plots/ColorPickerPopover.tsx';
import { SwatchButton } from './TraceColor.tsx';
import { useFloating } from './useFloating.ts';

type TraceColorButtonProps = {
  /** "run color", where it isn't the colour of the thing itself */
  what?: string;
  color?: string;
  isManual: boolean;
  disabled?: boolean;
  /** Told nothing where the colour shall follow the method again. */
  onChoose: (hex?: string) => void;
};

/** Shows a colour and lets somebody choose another one. */
export function TraceColorButton({ what = 'color', color, isManual, disabled, onChoose }: TraceColorButtonProps) {
  const picker = useFloating();
  const choose = (hex?: string) => {
    onChoose(hex);
    picker.close();
  };
  return (
    <>
      <SwatchButton
        label={isManual ? `Manual ${what} set - click to change` : 'Automatic color - click to set one'}
        disabled={disabled}
        color={color}
        onClick={picker.toggle}
      />
      {picker.place && (
        <ColorPickerPopover
          {...picker.place}
          color={color}
          onColor={choose}
          setVisible={picker.close}
          onReset={isManual ? () => choose() : undefined}
        />
      )}
    </>
  );
}
