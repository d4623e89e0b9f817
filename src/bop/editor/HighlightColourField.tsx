/*
 * Offers the highlight colour of one car both as text and through a colour picker. The two inputs
 * are bound to the same form field, so they share one value, and they are disabled together when
 * the caller's predicate refuses the car.
 */
import { useFormContext, useWatch } from 'react-hook-form';
import { ColorPickerField } from '../../ui/form/ColorPickerField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { Info } from '../../ui/icons.ts';
import type { BopValues } from '../record/bop-values.ts';

export type IsHighlightEditable = (carSpec: string | null | undefined) => boolean;

type HighlightColourFieldProps = { index: number; isHighlightEditable: IsHighlightEditable };

export function HighlightColourField({ index, isHighlightEditable }: HighlightColourFieldProps) {
  const { control } = useFormContext<BopValues>();
  const name = `carBop.${index}.highlightColour` as const;
  // The name is watched, so renaming a car asks the predicate again and can lock or unlock the
  // colour while the user types.
  const disabled = !isHighlightEditable(useWatch({ control, name: `carBop.${index}.carSpec` }));
  return (
    <div className="flex min-w-0 items-end gap-1">
      <TextField control={control} name={name} label="Highlight colour" disabled={disabled} />
      <ColorPickerField
        control={control}
        name={name}
        aria-label="Choose the highlight colour"
        disabled={disabled}
        className="w-20 shrink-0"
      />
      <Icon
        icon={Info}
        content="The highlight colour that is shown on the table will come from the last bop with a matching car spec"
        className="mb-1 shrink-0 text-muted"
      />
    </div>
  );
}
