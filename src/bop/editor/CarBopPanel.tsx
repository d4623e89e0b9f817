/*
 * Lays out the form fields of one entry of `carBop`, found by its index in the surrounding
 * react-hook-form form. Each field is bound to a path that starts with that index, so the panel
 * keeps no values itself and has to sit inside the form provider. The first limit sections come
 * from a fixed list, while the engine rows are rebuilt on each render.
 */
import { useFormContext, useWatch } from 'react-hook-form';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import type { BopValues } from '../record/bop-values.ts';
import { BopBoostRowsField } from './BopBoostRowsField.tsx';
import { HighlightColourField, type IsHighlightEditable } from './HighlightColourField.tsx';
import { LimitSection } from './LimitSection.tsx';
import { engineRows, limitSections } from './limit-fields.ts';

/** All that one kind of car may do */
export function CarBopPanel(props: { index: number; isHighlightEditable: IsHighlightEditable }) {
  const { index } = props;
  const { control } = useFormContext<BopValues>();
  const car = `carBop.${index}` as const;
  // Watched because two engine labels quote these speeds: 200 in `vPowerGainReference` gives
  // "Power gain above 200 kph (%)", and a missing value shows as a dash.
  const [below, above] = useWatch({ control, name: [`${car}.rPowerCurveReference`, `${car}.vPowerGainReference`] });
  const text = (name: 'carSpec' | 'modelYear' | 'homologation' | 'make', label: string) => (
    <TextField control={control} name={`${car}.${name}`} label={label} placeholder={name} />
  );
  return (
    <div className="flex flex-col gap-3 pt-2">
      <div className="grid grid-cols-3 gap-x-4 gap-y-1">
        {text('carSpec', 'Name')}
        {text('modelYear', 'Model Year')}
        <NumberField control={control} name={`${car}.vCarMax`} label="Max Speed" placeholder="vCarMax" suffix="km/h" />
        {text('homologation', 'Homologation')}
        {text('make', 'Manufacturer')}
        <HighlightColourField {...props} />
      </div>
      <div className="grid gap-x-6 gap-y-3 lg:grid-cols-2 2xl:grid-cols-3">
        {limitSections.map((section) => (
          <LimitSection key={section.title} index={index} {...section} />
        ))}
        <LimitSection index={index} title="Engine" rows={engineRows(below, above)} />
        <BopBoostRowsField index={index} />
      </div>
    </div>
  );
}
