/*
 * Edits the elements of one table row, each a channel with its measurement, unit and number
 * format. The list lives in the surrounding form as a field array, so adding, moving and removing
 * change the form's values directly. Unit depends on measurement: choosing a measurement clears
 * the unit, and the unit select then offers the units of the new one. The layout borrows the
 * columns of the parent grid, so that the fields of all rows line up.
 */
import { startCase } from 'es-toolkit';
import { useFieldArray, useWatch } from 'react-hook-form';
import { EnumTypedUnit, getUnits } from '../../domain/units.ts';
import { IconButton } from '../../ui/Button.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { Plus } from '../../ui/icons.ts';
import { ChannelSelect } from '../plots/ChannelSelect.tsx';
import { RowActions } from './RowActions.tsx';
import type { ConfigForm } from './SetupOverviewTableRows.tsx';

/**
 * Only the label is made readable; the value stays the name itself. A name like trackWidth would
 * be shown as Track Width.
 */
const optionsOf = (names: string[]) => names.map((value) => ({ label: startCase(value), value }));
const measurements = optionsOf(Object.keys(EnumTypedUnit));

const required = 'Required';
/**
 * The third entry is the step of the number field, and its presence also adds the minimum of 0. So
 * decimals cannot be negative, while gain and offset can.
 */
const numbers = [
  ['gain', 'Gain', undefined],
  ['offset', 'Offset', undefined],
  ['decimals', 'Decimals', 1],
] as const;

/**
 * A function, so that each added element gets an object of its own. Field and measurement start
 * empty and have to be chosen, while gain 1 and offset 0 leave a value unchanged.
 */
const newElement = () => ({ field: '', unitType: { unit: '', type: '' }, gain: 1, offset: 0, decimals: 1 });

/** The values of one row. */
export function SetupOverviewTableFieldElements({ row, ...form }: ConfigForm & { row: number }) {
  const { control, setValue, channels } = form;
  // The const assertion keeps the path as a template literal type, which the form needs to type
  // the fields below it.
  const list = `fields.${row}.elements` as const;
  // The generated key is stored as key instead of the default id. It moves along with its element,
  // so that inputs keep their state when the order changes, which an index could not ensure.
  const { fields, append, move, remove } = useFieldArray({ control, name: list, keyName: 'key' });
  // Made once and placed in one of two spots: beside the last element, or alone when the list is
  // empty. So there is always exactly one add button.
  const add = <IconButton icon={Plus} label="Add an element" onClick={() => append(newElement() as never)} />;
  return (
    <div className="col-span-7 grid grid-cols-subgrid gap-y-1">
      <ol className="col-span-full grid grid-cols-subgrid gap-y-1 empty:hidden">
        {fields.map(({ key }, index) => {
          // For row 2 and the first element this gives fields.2.elements.0, the prefix of all
          // inputs in this entry.
          const name = `${list}.${index}` as const;
          return (
            <li
              key={key}
              aria-label={`Element ${index + 1}`}
              className="col-span-full grid grid-cols-subgrid items-start"
            >
              <ChannelSelect
                control={control}
                name={`${name}.field`}
                aria-label="Element"
                channels={channels}
                required={required}
              />
              <SelectFieldSingle
                control={control}
                name={`${name}.unitType.type`}
                aria-label="Measurement"
                options={measurements}
                rules={{ required }}
                onChoose={() => setValue(`${name}.unitType.unit`, null, { shouldDirty: true })}
              />
              <SetupOverviewTableElementUnitSelect control={control} name={`${name}.unitType`} />
              {numbers.map(([field, label, step]) => (
                <NumberField
                  key={field}
                  control={control}
                  name={`${name}.${field}`}
                  aria-label={label}
                  rules={{ required, ...(step && { min: { value: 0, message: 'At least 0' } }) }}
                  step={step}
                />
              ))}
              <RowActions what="element" index={index} count={fields.length} move={move} remove={remove}>
                {index === fields.length - 1 && add}
              </RowActions>
            </li>
          );
        })}
      </ol>
      {fields.length === 0 && add}
    </div>
  );
}

/**
 * Names the unitType object, not the unit, since both its type and its unit are needed.
 */
type UnitSelectProps = Pick<ConfigForm, 'control'> & { name: `fields.${number}.elements.${number}.unitType` };

/** The units of the chosen measurement; some have none. */
function SetupOverviewTableElementUnitSelect({ control, name }: UnitSelectProps) {
  // Watched here rather than in the list, so that a new measurement redraws this select and not
  // all elements.
  const type = useWatch({ control, name: `${name}.type` });
  // An unset type is looked up as an empty string. If the list of units is empty, the field
  // becomes nullable and is not required, so that a measurement without units can still be saved.
  const units = getUnits(type ?? '');
  return (
    <SelectFieldSingle
      // Its own choice for the last measurement means nothing for the next.
      key={type}
      control={control}
      name={`${name}.unit`}
      aria-label="Unit"
      options={optionsOf(units)}
      // "NONE" is an answer only where there are no units to choose from.
      nullable={units.length === 0 || { label: '' }}
      emptyMessage=""
      autoSelectIfSingleOption
      rules={{ required: units.length > 0 && required }}
    />
  );
}
