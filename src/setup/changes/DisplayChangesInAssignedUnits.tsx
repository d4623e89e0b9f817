/*
 * Shows one change as a name and two values, in a unit found from the change itself or from its
 * key. A unit kind that comes with the change goes first; without one, the first letter of the
 * key's last step picks a quantity, and the chassis specification's measurements pick the unit.
 * Changes without a unit, or with a value that isn't a number, are shown as text.
 */
import { returnUnitForAdjustableProperty } from '../../domain/adjustable-properties.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { Icon } from '../../ui/Icon.tsx';
import { ArrowRight } from '../../ui/icons.ts';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import type { SetupChange } from '../runtime/compareSetups.ts';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { readableKey, textOf } from './listSetupChanges.ts';

interface DisplayChangesInAssignedUnitsProps extends Pick<SetupChange, 'prev' | 'current' | 'unit'> {
  /** The dotted key of a change. */
  setupKey: string;
}

interface Measurements {
  lengths?: string | null;
  angles?: string | null;
  masses?: string | null;
}

/** What the first letter of a value's name says about its quantity. */
const units: Record<string, (measurements: Measurements) => object> = {
  x: ({ lengths }) => ({ type: 'LENGTH', unit: lengths ?? 'MILLIMETRES' }),
  h: ({ lengths }) => ({ type: 'LENGTH', unit: lengths ?? 'MILLIMETRES' }),
  a: ({ angles }) => ({ type: 'ANGLE', unit: angles ?? 'DEGREES' }),
  // The measurements have no say here: a ratio is in per cent on every car.
  r: () => ({ type: 'RATIO', unit: 'PERCENT' }),
  m: ({ masses }) => ({ type: 'MASS', unit: masses ?? 'KILOGRAMS' }),
};

/** A "manufacturer" has the letter of a mass, and is none. */
const isMeasured = (value: unknown) => typeof (value ?? 0) === 'number';

/** One change of a setup in the units that its chassis specification has for it. */
export function DisplayChangesInAssignedUnits({ setupKey, prev, current, unit }: DisplayChangesInAssignedUnitsProps) {
  const chassisSpec = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec);
  const measurements = chassisSpec?.measurements ?? {};
  const segments = setupKey.split('.');
  // For "frontLeft.aCamber" the letter is "a", so the value is an angle. Keys under mBallasts
  // count as masses whatever their last step is called. A letter that the table lacks gives no
  // unit.
  const letter = segments[0] === 'mBallasts' ? 'm' : (segments.at(-1)?.[0] ?? '');
  const ownUnit = unit ? returnUnitForAdjustableProperty(unit, measurements) : units[letter]?.(measurements);
  const name = readableKey(setupKey, chassisSpec);
  // A missing value passes as measured, so a value that was just set or deleted still gets its
  // unit. Text under a key with a known letter fails the test and ends up here.
  if (!ownUnit || !isMeasured(prev) || !isMeasured(current)) {
    // Going from unset to 0 without a unit isn't worth a line, so nothing is drawn for it.
    const isNothing = prev === undefined && current === 0;
    return <span className="leading-6">{isNothing ? null : ` ${name}: ${textOf(prev)} -> ${textOf(current)} `}</span>;
  }
  const look = { typedUnit: ownUnit as TypedUnit, leastDecimals: 1 };
  // A missing side stands as 0 in the same unit, since the fields need a number.
  return (
    <span className="inline-flex items-center gap-1">
      {name}:
      <NonEditableValueField {...look} value={(prev as number) ?? 0} />
      <Icon icon={ArrowRight} size={12} className="text-muted" />
      <NonEditableValueField {...look} value={(current as number) ?? 0} />
    </span>
  );
}
