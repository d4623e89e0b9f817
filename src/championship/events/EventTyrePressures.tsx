/*
 * Lays out the tyre pressure inputs of the event form, with dry and wet defaults side by side. Two
 * constant tables of field-name parts and labels are crossed, and each pair becomes a grid of four
 * corners. The unit is held once at the top and handed down, so the toggle switches all the inputs
 * together.
 */
import { useFormContext } from 'react-hook-form';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import type { Corner } from '../../domain/corners.ts';
import { Section } from '../../records/Section.tsx';
import { PressureUnitToggle, usePressureUnit } from '../../ui/form/PressureUnitToggle.tsx';
import { TyrePressureField } from '../../ui/form/UnitNumberField.tsx';
import { ArrowUp } from '../../ui/icons.ts';
import type { EventFormValues } from './event-form.ts';

/**
 * The first item of each pair is the start of a form field name, completed by a corner. `as const`
 * keeps the literal strings, which the props type below needs to build valid field paths.
 */
const tyres = [
  ['tyreDefaults', 'Tyre Defaults Dry'],
  ['tyreDefaultsWet', 'Tyre Defaults Wet'],
] as const;

const pressures = [
  ['pTyreMin', 'Min Pressure'],
  ['pTyreTarget', 'Target Pressure'],
  ['pTyreStartRun', 'Start'],
] as const;

/**
 * Two tyre sets times three pressures times four corners make 24 inputs.
 */
export function EventTyrePressures() {
  const [unit, setUnit] = usePressureUnit();
  return (
    <Section title="Tyre Pressures">
      <PressureUnitToggle unit={unit} onChange={setUnit} />
      <div className="grid grid-cols-2 gap-6">
        {tyres.map(([prefix, title]) => (
          <div key={prefix} className="flex min-w-0 flex-col gap-3">
            <h3 className="font-medium text-strong">{title}</h3>
            {pressures.map(([field, label]) => (
              <TyreCornerGrid key={field} prefix={prefix} field={field} label={label} unit={unit} />
            ))}
          </div>
        ))}
      </div>
    </Section>
  );
}

type TyreCornerGridProps = {
  /**
   * Derived from the constants above, so a new entry there is accepted here without a second list
   * to keep in step.
   */
  prefix: (typeof tyres)[number][0];
  field: (typeof pressures)[number][0];
  label: string;
  unit: EnumPressureUnit;
};

/** One pressure of the four tyres as they stand on the car, whose front is up. */
function TyreCornerGrid({ prefix, field, label, unit }: TyreCornerGridProps) {
  const { control } = useFormContext<EventFormValues>();
  // Joins the parts to a form path: 'tyreDefaults', 'FL' and 'pTyreMin' give
  // `tyreDefaultsFL.pTyreMin`. The accessible label adds ' wet' for the wet set, as the same
  // pressure and corner would otherwise be announced twice alike.
  const corner = (place: Corner) => (
    <TyrePressureField
      control={control}
      name={`${prefix}${place}.${field}`}
      pressureUnit={unit}
      limitDecimals={2}
      textAlign="right"
      aria-label={`${label} ${place}${prefix === 'tyreDefaultsWet' ? ' wet' : ''}`}
    />
  );
  // The order of children matters, since the three-column grid places them itself. The arrow spans
  // both rows of the middle column, so RL and RR fall under FL and FR.
  return (
    <div>
      <span className="mb-1 block text-xs text-muted">{label}</span>
      <div className="grid grid-cols-[minmax(0,1fr)_16px_minmax(0,1fr)] items-center gap-1">
        {corner('FL')}
        <ArrowUp size={14} className="row-span-2 justify-self-center text-muted" aria-label="Front of the car" />
        {corner('FR')}
        {corner('RL')}
        {corner('RR')}
      </div>
    </div>
  );
}
