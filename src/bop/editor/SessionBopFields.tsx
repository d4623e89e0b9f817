/*
 * Lays out the values under `sessionBop`, bound to the surrounding form by their paths. Small
 * local helpers build the inputs, and `pair` uses `number` twice to put two related figures under
 * one legend.
 */
import { useFormContext } from 'react-hook-form';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import type { BopValues } from '../record/bop-values.ts';

/**
 * Whatever isn't excluded here counts as numeric, so a new text value in `sessionBop` has to be
 * added to the exclusion.
 */
type NumberName = Exclude<keyof BopValues['sessionBop'], 'fuelType' | 'tyreModel'>;

/** What holds for all cars of the session */
export function SessionBopFields() {
  const { control } = useFormContext<BopValues>();
  // Called as a function, not used as a component: a component defined during render would be a
  // new type each time, and its input would be remounted.
  const number = (name: NumberName, label: string) => (
    <NumberField control={control} name={`sessionBop.${name}`} label={label} placeholder={name} />
  );
  const text = (name: 'fuelType' | 'tyreModel', label: string) => (
    <TextField control={control} name={`sessionBop.${name}`} label={label} placeholder={name} />
  );
  const pair = (label: string, first: [NumberName, string], second: [NumberName, string]) => (
    <fieldset className="min-w-0">
      <legend className="text-xs text-muted">{label}</legend>
      <div className="grid grid-cols-2 gap-2">
        {number(...first)}
        {number(...second)}
      </div>
    </fieldset>
  );
  return (
    <section aria-label="Session BoP">
      <h3 className="text-md font-semibold text-strong">Session BoP</h3>
      <div className="grid grid-cols-2 items-end gap-x-4 gap-y-1 lg:grid-cols-4">
        {pair('Stint energy', ['EStintEnergyMax', 'Maximum'], ['EStintEnergyRefillRateMax', 'Refill rate'])}
        {pair('Maximum refuel rate', ['mRefuelRateMax', 'Mass'], ['VRefuelRateMax', 'Volume'])}
        {text('fuelType', 'Fuel type')}
        {text('tyreModel', 'Tyre Model')}
        {number('pAmbientSessionOfficial', 'Session official ambient pressure')}
        {number('xStintlengthMax', 'Maximum stint length')}
      </div>
    </section>
  );
}
