/*
 * Switches a block's background colour on and off and lets it be picked. There is no separate
 * flag: the box is ticked when the map of colours holds a `backgroundColor`, and the picker shows
 * in that case alone.
 */
import { omit } from 'es-toolkit';
import { useController } from 'react-hook-form';
import { ColorPicker } from '../../../ui/ColorPicker.tsx';
import { PlainCheckbox } from '../../../ui/form/PlainCheckbox.tsx';
import type { SettingProps } from './setting.ts';

const WHITE = '#FFFFFF';

/** The ground of a block, in the map of its colours. */
export function BlockColourField({ form, name, label }: SettingProps) {
  const { field } = useController({ control: form.control, name });
  const color: string | undefined = field.value?.backgroundColor;
  // The map is copied with one entry changed, so the block's other colours stay. Unticking takes
  // the key out altogether, and ticking again starts from white, not from the colour before.
  const setColor = (backgroundColor: string) => field.onChange({ ...field.value, backgroundColor });
  return (
    <div className="flex min-h-7 items-center gap-4">
      <PlainCheckbox
        className="w-auto"
        label={label}
        labelPosition="after"
        value={!!color}
        onChange={(isChecked) =>
          isChecked ? setColor(WHITE) : field.onChange(omit(field.value ?? {}, ['backgroundColor']))
        }
      />
      {color && (
        <ColorPicker
          label="Block background colour:"
          currentColor={color}
          defaultColor={WHITE}
          updateFunction={(next) => next && setColor(next.hex)}
        />
      )}
    </div>
  );
}
