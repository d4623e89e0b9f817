/*
 * Renders the table cells in which one element of an overview row is edited. All fields are bound
 * by paths below the given name, so the component holds no values itself; adding and removing are
 * left to the owner of the array. It returns bare cells and therefore has to stand inside a table
 * row. Their number and order must match the heads that SetupOverviewConfigForm repeats for each
 * element.
 */
import { IconButton } from '../../ui/Button.tsx';
import { Plus, Trash2 } from '../../ui/icons.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { quantities, unitsOf } from './overview-form.ts';
import { SetupPathSearchInput } from './SetupPathSearchInput.tsx';

interface SetupOverviewConfigElementEditorProps {
  /** Its path in the form. */
  name: string;
  /** Adds another element to the row. */
  add: () => void;
  remove: () => void;
}

/** One value of a setup, and how it is shown. */
export function SetupOverviewConfigElementEditor({ name, add, remove }: SetupOverviewConfigElementEditorProps) {
  // Quantity and unit are read here as well as in their inputs, because the choice of one decides
  // what the other offers.
  const quantity = useStatefulField(`${name}.unitType.type`);
  const unit = useStatefulField(`${name}.unitType.unit`);
  // An empty list disables the unit and makes it optional; otherwise a quantity without units
  // could never satisfy the form. "No unit" is shown only once a quantity is chosen.
  const units = unitsOf(quantity.value);
  return (
    <>
      <td className="min-w-64 border-l border-line-soft px-1">
        <SetupPathSearchInput name={`${name}.field`} />
      </td>
      <td className="min-w-36 px-1">
        <InputFormField
          as="select"
          name={`${name}.unitType.type`}
          label="Measurement"
          labelClassName="sr-only"
          required
          onChange={({ target }) => {
            // A unit belongs to its quantity, so the one chosen before is dropped together with
            // the old quantity.
            quantity.onChange(target.value);
            unit.onChange('');
          }}
        >
          <option value="" />
          {quantities.map((one) => (
            <option key={one}>{one}</option>
          ))}
        </InputFormField>
      </td>
      <td className="min-w-16 px-1">
        <InputFormField
          as="number"
          step="any"
          name={`${name}.gain`}
          label="Gain"
          labelClassName="sr-only"
          placeholder="gain"
        />
      </td>
      <td className="min-w-40 px-1">
        <InputFormField
          as="select"
          name={`${name}.unitType.unit`}
          label="Unit"
          labelClassName="sr-only"
          required={units.length > 0}
          disabled={!units.length}
        >
          <option value="">{units.length || !quantity.value ? 'Select unit' : 'No unit'}</option>
          {units.map((one) => (
            <option key={one}>{one}</option>
          ))}
        </InputFormField>
      </td>
      <td className="min-w-16 px-1">
        <InputFormField as="number" min={0} name={`${name}.decimals`} label="Decimals" labelClassName="sr-only" />
      </td>
      <td className="px-1 whitespace-nowrap">
        <IconButton icon={Plus} label="Add an element" isBesideField onClick={add} />
        <IconButton icon={Trash2} label="Delete the element" isBesideField onClick={remove} />
      </td>
    </>
  );
}
