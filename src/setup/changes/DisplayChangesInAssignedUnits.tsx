import { useGetChassisSpecByIdQuery } from '../../api/generated/operations/GetChassisSpecById.ts';
import type { TypedUnit } from '../../domain/units.ts';
import type { ServerValue } from '../../domain/values.ts';
import { Icon } from '../../ui/Icon.tsx';
import { ArrowRight } from '../../ui/icons.ts';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';

interface DisplayChangesInAssignedUnitsProps {
  /** The dotted key of a change. */
  setupKey: string;
  prev: ServerValue;
  current: ServerValue;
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
  r: () => ({ type: 'RATIO', unit: 'PERCENT' }),
  m: ({ masses }) => ({ type: 'MASS', unit: masses ?? 'KILOGRAMS' }),
};

/** One change of a setup in the units that the sheets of the car models have for it. */
export function DisplayChangesInAssignedUnits({ setupKey, prev, current }: DisplayChangesInAssignedUnitsProps) {
  const id = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpecID) ?? '';
  const { data } = useGetChassisSpecByIdQuery({ id }, { enabled: !!id });
  const spec = data?.specification;
  const measurements = (spec && 'measurements' in spec && spec.measurements) || {};
  const segments = setupKey.split('.');
  const letter = segments[0] === 'mBallasts' ? 'm' : (segments.at(-1)?.[0] ?? '');
  const typedUnit = units[letter]?.(measurements) as TypedUnit | undefined;
  if (!typedUnit) {
    const isNothing = prev === undefined && current === 0;
    return <span>{isNothing ? null : ` ${setupKey}: ${prev ?? ''} -> ${current ?? ''} `}</span>;
  }
  return (
    <span className="inline-flex items-center gap-1">
      {setupKey}:
      <NonEditableValueField value={prev ?? 0} typedUnit={typedUnit} limitDecimals={1} />
      <Icon icon={ArrowRight} size={12} className="text-muted" />
      <NonEditableValueField value={current ?? 0} typedUnit={typedUnit} limitDecimals={1} />
    </span>
  );
}
