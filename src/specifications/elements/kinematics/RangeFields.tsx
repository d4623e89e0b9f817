/*
 * Draws one range of the kinematics forms: smallest and largest value, step and unit, with
 * optional boxes for the sign and the readings. Its fields hang under one name in the form, and
 * the chosen unit is watched so that the figures show it as their suffix. Choosing another unit
 * changes that suffix here and converts no figures.
 */
import type { ReactNode } from 'react';
import { useWatch } from 'react-hook-form';
import { returnReadableUnitString } from '../../../domain/display-units.ts';
import { unitsOfQuantity } from '../../../domain/units.ts';
import { Section } from '../../../records/Section.tsx';
import { StyledCheckBox } from '../../../ui/StyledCheckBox.tsx';
import { useStatefulField } from '../../../ui/stateful-form/StatefulForm.tsx';
import { EnumField } from '../../fields/EnumField.tsx';
import { SpecField } from '../../fields/SpecField.tsx';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';

interface RangeFieldsProps {
  /**
   * The path of the range in the form. With 'hRide' the fields become hRide.minValue,
   * hRide.maxValue, hRide.step and hRide.unit.
   */
  name: string;
  title: string;
  /** What is to be known of it. */
  hint?: string;
  /**
   * Decides which units can be chosen, so an angle is never offered a length.
   */
  quantity: 'ANGLE' | 'FORCE' | 'LENGTH';
  /**
   * Applies to the three figures, but not to the unit.
   */
  required?: boolean;
  hasSign?: boolean;
  /** Whether both wheels are measured, or only the axle. */
  hasReadings?: boolean;
  /**
   * Stands below the boxes, still inside the section; caster puts its named values there.
   */
  children?: ReactNode;
}

/** What may be set on a car: from, to, and by how much. The figures are kept in the unit that stands beside them. */
export function RangeFields({
  name,
  title,
  hint,
  quantity,
  required,
  hasSign,
  hasReadings,
  children,
}: RangeFieldsProps) {
  const suffix = returnReadableUnitString(useWatch({ name: `${name}.unit` })) ?? undefined;
  // A plain function and not a component: defined anew on each render, a component would be
  // remounted and its input would lose the focus.
  const figure = (field: string, label: string) => (
    <SpecField name={`${name}.${field}`} label={label} as="number" required={required} suffix={suffix} />
  );
  return (
    <Section title={title} className="gap-0 pb-1">
      {hint && <p className="mb-1 text-xs whitespace-pre-line text-muted">{hint}</p>}
      <div className="grid grid-cols-4 gap-x-3">
        {figure('minValue', 'Min')}
        {figure('maxValue', 'Max')}
        {figure('step', 'Step')}
        <EnumField
          name={`${name}.unit`}
          label="Unit"
          values={Object.keys(unitsOfQuantity[quantity])}
          labelOf={returnReadableUnitString}
        />
      </div>
      <div className="mt-1.5 flex flex-wrap gap-x-6">
        {hasSign && <SpecField name={`${name}.sign`} label="Show sign" as="checkbox" />}
        {hasReadings && <ReadingRequired name={`${name}.readingsRequired`} />}
      </div>
      {children}
    </Section>
  );
}

/**
 * The form holds a word where the box shows a tick, so the two are translated here.
 */
function ReadingRequired({ name }: { name: string }) {
  const { isReadOnly } = useChassisSpecContext();
  const { value, onChange, onBlur } = useStatefulField(name);
  // Null or another value shows as unchecked, and the first click then stores LEFT_RIGHT. The next
  // click stores SINGLE, not null.
  const isBoth = value === 'LEFT_RIGHT';
  return (
    <StyledCheckBox
      label={
        <>
          Reading required <span className="text-muted">(Checked: LEFT_RIGHT, Unchecked: SINGLE)</span>
        </>
      }
      aria-label="Reading required"
      checked={isBoth}
      disabled={isReadOnly}
      onChange={() => onChange(isBoth ? 'SINGLE' : 'LEFT_RIGHT')}
      onBlur={onBlur}
    />
  );
}
