import type { FieldKind } from '../../domain/field-text.ts';

/** How a value in each unit is shown and typed. */
export const units = {
  mm: { typedUnit: { type: 'LENGTH', unit: 'MILLIMETRES' } },
  '°': { typedUnit: { type: 'ANGLE', unit: 'DEGREES' } },
  "'": { typedUnit: { type: 'ANGLE', unit: 'MINUTES' } },
  '%': { typedUnit: { type: 'RATIO', unit: 'PERCENT' } },
  kg: { typedUnit: { type: 'MASS', unit: 'KILOGRAMS' } },
  Nm: { typedUnit: { type: 'TORQUE', unit: 'NEWTON_METRES' } },
  'N/mm': { typedUnit: { type: 'SPRING_RATE', unit: 'NEWTONS_PER_MILLIMETRE' } },
  'lb/in': { typedUnit: { type: 'SPRING_RATE', unit: 'POUNDS_PER_INCH' } },
  bar: { typedUnit: { type: 'PRESSURE', unit: 'BAR' }, leastDecimals: 2, tyrePressureShorthand: true },
  psi: { typedUnit: { type: 'PRESSURE', unit: 'PSI' }, leastDecimals: 2 },
  kW: { typedUnit: { type: 'POWER', unit: 'KILOWATTS' } },
  number: { type: 'number' },
  text: { type: 'text' },
  yesOrNo: { type: 'checkbox' },
} satisfies Record<string, FieldKind>;
export type Unit = keyof typeof units;

/** What the letter before a capital measures. */
const unitOfLetter: Record<string, Unit> = {
  a: '°',
  B: 'yesOrNo',
  d: 'mm',
  h: 'mm',
  k: 'N/mm',
  m: 'kg',
  M: 'Nm',
  N: 'number',
  p: 'bar',
  r: '%',
  x: 'mm',
};

/** People name their systems, parts and ballasts as they like. */
const unitOfMap: readonly [RegExp, Unit][] = [
  [/^(systemsConfigValues|info\.customIDs)\./, 'text'],
  [/^mBallasts\./, 'kg'],
];

/** The unit that a path tells: "frontLeft.suspension.aCamber" is an angle. */
export function unitOf(path: string): Unit {
  const ofMap = unitOfMap.find(([map]) => map.test(path));
  const [letter] = path.split('.').findLast((step) => /^[a-zA-Z][A-Z]/.test(step)) ?? '';
  return ofMap?.[1] ?? unitOfLetter[letter] ?? 'text';
}
