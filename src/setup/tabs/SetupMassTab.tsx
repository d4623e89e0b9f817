/*
 * Lays out one weighing of the car: four inputs for the wheels, then the total, the diagonal and
 * the front share, which are only shown. The massKey picks the weighing, and is also the beginning
 * of each field's name, so what is read and what is edited are the same record. The figures that
 * follow from the wheels stay empty until all four wheels have a value.
 */
import type { TypedUnit } from '../../domain/units.ts';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { CarComponentItemLabel } from '../CarComponent.tsx';
import { FieldNote } from '../flex/FieldHint.tsx';
import { FlexSetupSheetField } from '../flex/FlexSetupSheetField.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { type CarMass, crossMass, isWeighed } from './masses.ts';

const kilograms: TypedUnit = { type: 'MASS', unit: 'KILOGRAMS' };
const percent: TypedUnit = { type: 'RATIO', unit: 'PERCENT' };

/**
 * The layout gives any string, and the cast to this type checks nothing at runtime. A name that
 * the setup lacks yields an empty weighing.
 */
type MassKey = 'massTeam' | 'massSetup' | 'massRegulation' | 'massOutOfGarage';

interface SetupMassTabProps {
  /** Which weighing of the setup it shows; the layout names it. */
  massKey?: string | null;
  hideUnits?: boolean;
}

/** What the four wheels weigh, and what follows from it. */
export function SetupMassTab({ massKey, hideUnits }: SetupMassTabProps) {
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  // Read before the check of massKey, since hooks have to run in the same order at each render.
  // Without a key the lookup finds nothing and {} stands in.
  const masses: CarMass = useSetupFlexContext(({ carSetup }) => carSetup?.[massKey as MassKey]) ?? {};
  if (!massKey) return <FieldNote>Mass Option not defined. Please adjust your setup sheet layout.</FieldNote>;
  // A wheel at 0 counts as weighed, one at null doesn't: 300, 0, 320 and null leave total, cross
  // and front share empty together, even if the setup still holds them.
  const known = isWeighed(masses) ? masses : {};
  const field = { userCanEdit, hideUnits };
  // The name becomes a path into the setup, for example 'massTeam.mCarFL'.
  const corner = (name: string, label: string) => (
    <FlexSetupSheetField
      {...field}
      name={`${massKey}.${name}`}
      type="number"
      typedUnit={kilograms}
      leastDecimals={1}
      aria-label={label}
    />
  );
  // The const assertion keeps 'right' a literal type, which a plain object would widen to string.
  // The cross value may be kept as a share: 0.5 of 1260 kg is shown as 630.
  const total = { typedUnit: kilograms, leastDecimals: 1, hideUnits, textAlign: 'right' } as const;
  return (
    <div className="grid grid-cols-[minmax(0,1.4fr)_minmax(0,1fr)_minmax(0,1fr)] items-center gap-x-1 gap-y-0.5 px-1">
      <span />
      <CarComponentItemLabel>Left</CarComponentItemLabel>
      <CarComponentItemLabel>Right</CarComponentItemLabel>
      <CarComponentItemLabel textAlign="left">Front</CarComponentItemLabel>
      {corner('mCarFL', 'Front left')}
      {corner('mCarFR', 'Front right')}
      <CarComponentItemLabel textAlign="left">Rear</CarComponentItemLabel>
      {corner('mCarRL', 'Rear left')}
      {corner('mCarRR', 'Rear right')}
      <CarComponentItemLabel textAlign="left">Total / Cross</CarComponentItemLabel>
      <NonEditableValueField {...total} value={known.mCarTotal} />
      <NonEditableValueField {...total} value={crossMass(known)} />
      <CarComponentItemLabel textAlign="left">Weight Dist Target / Actual</CarComponentItemLabel>
      <FlexSetupSheetField
        {...field}
        name={`${massKey}.rWeightFTarget`}
        type="percent"
        typedUnit={percent}
        aria-label="Weight distribution target"
      />
      <NonEditableValueField
        value={known.rWeightF || undefined}
        typedUnit={percent}
        limitDecimals={2}
        hideUnits={hideUnits}
        textAlign="right"
      />
    </div>
  );
}
