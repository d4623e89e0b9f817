/*
 * Draws the input for one setting and binds it to the form. The setting's kind picks a ready-made
 * field or is itself the component to draw. The same code serves single settings and the cells of
 * a row; a row's path changes the name of the field and where its label goes.
 */
import type { UseFormReturn } from 'react-hook-form';
import type { LapFlagLabelsInput } from '../../../api/generated/types.ts';
import { CheckboxField } from '../../../ui/form/CheckboxField.tsx';
import { ColorPickerField } from '../../../ui/form/ColorPickerField.tsx';
import { NumberField } from '../../../ui/form/NumberField.tsx';
import { SelectFieldSingle } from '../../../ui/form/SelectField.tsx';
import { TextField } from '../../../ui/form/TextField.tsx';
import type { Setting } from './setting.ts';

interface SettingFieldProps {
  setting: Setting;
  form: UseFormReturn;
  lapFlags: LapFlagLabelsInput;
  /** The path of the row that it belongs to. Its column is labelled there. */
  row?: string;
}

export function SettingField({ setting, form, lapFlags, row }: SettingFieldProps) {
  // The capital letter is needed for the default case, where JSX would take a lower-case name for
  // an HTML element.
  const { as: Kind, label } = setting;
  // In the row `rows.1`, a setting named `width` is bound to `rows.1.width`.
  const name = row ? `${row}.${setting.name}` : setting.name;
  // Rules given as a function receive the row's path, or an empty text outside a row, so that they
  // can refer to other fields of that row.
  const rules = typeof setting.rules === 'function' ? setting.rules(row ?? '') : setting.rules;
  const field = { control: form.control, name, rules, ...(row ? { 'aria-label': label } : { label }) };
  switch (Kind) {
    case 'checkbox':
      return <CheckboxField {...field} labelPosition={row ? undefined : 'after'} />;
    case 'colour':
      return <ColorPickerField {...field} />;
    case 'text':
      return <TextField {...field} />;
    case 'number':
      return <NumberField {...field} />;
    case 'choice': {
      const { options, alsoSets } = setting;
      return (
        <SelectFieldSingle<string, Record<string, unknown>, string>
          {...field}
          // What is stored may be no choice any more, and opening the dialog must not lose it.
          valuesNotInOptions="show-value-as-label"
          options={typeof options === 'function' ? options(lapFlags) : options}
          onChoose={(value) => {
            // A choice can set other fields too, and marks them as changed. A cleared choice, or
            // one that sets nothing more, gives an empty object and the loop does nothing.
            for (const [other, next] of Object.entries((value && alsoSets?.(value)) || {}))
              form.setValue(other, next, { shouldDirty: true });
          }}
        />
      );
    }
    default:
      // A component of its own gets the form and the path but not the rules.
      return <Kind form={form} name={name} label={label} lapFlags={lapFlags} />;
  }
}
