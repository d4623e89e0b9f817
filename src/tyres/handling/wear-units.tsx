import { z } from 'zod';
import { lengthFromSI } from '../../domain/si.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';

/** The units of depths and weights, with the names that people choose them by. */
export const wearUnits = { MILLIMETRES: 'mm', THOU: 'THOU' } as const;
export const weightUnits = { KILOGRAMS: 'kg', POUNDS: 'lb' } as const;
export type WearUnit = keyof typeof wearUnits;
export type WeightUnit = keyof typeof weightUnits;

const wearUnitSchema = z.enum(['MILLIMETRES', 'THOU']);
const weightUnitSchema = z.enum(['KILOGRAMS', 'POUNDS']);

/** Both are remembered on this machine, for every screen that shows tyres as they were measured. */
export const useWearUnit = () => useLocalStorage<WearUnit>('tyreWear.lengthUnit', 'MILLIMETRES', wearUnitSchema);
export const useWeightUnit = () => useLocalStorage<WeightUnit>('tyreHandling.massUnit', 'KILOGRAMS', weightUnitSchema);

const decimalsOf = (unit: WearUnit) => (unit === 'MILLIMETRES' ? 2 : 0);

/** As exact as a tread gauge reads. */
export const roundValue = (value: number, unit: WearUnit) => Number(value.toFixed(decimalsOf(unit)));

/** A stored depth (m) as it is shown. */
export const depthIn = (depth: number, unit: WearUnit) => roundValue(lengthFromSI(depth, unit), unit);

/** How a field shows and reads a depth. What nobody types into keeps its stored metres, whatever the unit. */
export const depthField = (unit: WearUnit) => ({
  typedUnit: { type: 'LENGTH', unit } satisfies TypedUnit,
  maxDecimals: decimalsOf(unit),
});

interface UnitSelectProps<Unit extends string> {
  label?: string;
  units: Readonly<Record<Unit, string>>;
  value: Unit;
  onChange: (unit: Unit) => void;
}

export const UnitSelect = <Unit extends string>({
  label = 'Select Unit',
  units,
  value,
  onChange,
}: UnitSelectProps<Unit>) => (
  <PlainCustomSelect
    select="single"
    label={label}
    className="w-24"
    options={Object.entries<string>(units).map(([unit, name]) => ({ value: unit as Unit, label: name }))}
    value={value}
    onChange={(unit) => unit && onChange(unit)}
  />
);
