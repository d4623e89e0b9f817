/*
 * Shows one weighing of the car: fields for the four wheels, the figures that follow from them,
 * and the minimum masses of the regulations. `masses` makes the block and names the weighing in
 * `at`, by which `MassGroup` finds the record in the setup and builds the paths of its fields. The
 * total goes on to `RegulationMinMass`, which loads the limits by the setup's chassis
 * specification and colours those that the car doesn't reach.
 */
import { useGetChassisMinWeightSpecByIdQuery } from '../../../api/generated/operations/GetChassisMinWeightSpecById.ts';
import { notNullish } from '../../../domain/guards.ts';
import { NonEditableValueField } from '../../../ui/NonEditableValueField.tsx';
import { CarComponentItemLabel } from '../../CarComponent.tsx';
import { CarField } from '../../fields/CarField.tsx';
import { useSetupContext } from '../../runtime/SetupContextProvider.tsx';
import { isTooLight, type Wheels, weightOf, wheelsOf } from '../../tabs/masses.ts';
import type { Block, BlockPartProps } from '../car.ts';
import { units } from '../units.ts';
import { SheetGroup, SheetLine } from './SheetGroup.tsx';

/**
 * Keys of the setup as well, so `at` serves both to read the record and to begin a path such as
 * "massSetup.mCarFL".
 */
type Weighing = 'massSetup' | 'massOutOfGarage' | 'massRegulation' | 'massTeam';

/** The block of one weighing of the car. */
export const masses = (at: Weighing, title: string): Block => ({ at, title, groups: [{ View: MassGroup }] });

/**
 * One diagonal against the other, without a sign: 300 and 310 in front with 320 and 305 behind
 * give 605 against 630, so 25.
 */
const crossDifference = ([fl, fr, rl, rr]: Wheels) => Math.abs(fl + rr - fr - rl);

/** Kilograms on the four wheels, and what follows once all of them have been weighed. */
function MassGroup({ at, car }: BlockPartProps) {
  const mass = useSetupContext(({ carSetup }) => carSetup?.[at as Weighing]);
  const wheels = wheelsOf(mass);
  // Without all the wheels both figures stay undefined, so no total of a part of the car is shown
  // or compared.
  const { total, rWeightF } = wheels ? weightOf(wheels) : {};
  // "Left", "Right", "Front" and "Rear" stand outside the fields, so each field gets a name of its
  // own for screen readers.
  const field = (value: string, label: string) => <CarField car={car} value={`${at}.${value}`} aria-label={label} />;
  return (
    <SheetGroup>
      <SheetLine label="">
        <CarComponentItemLabel>Left</CarComponentItemLabel>
        <CarComponentItemLabel>Right</CarComponentItemLabel>
      </SheetLine>
      <SheetLine label="Front">
        {field('mCarFL', 'Front left')}
        {field('mCarFR', 'Front right')}
      </SheetLine>
      <SheetLine label="Rear">
        {field('mCarRL', 'Rear left')}
        {field('mCarRR', 'Rear right')}
      </SheetLine>
      <SheetLine label="Total / Cross">
        <NonEditableValueField {...units.kg} value={total} leastDecimals={1} />
        <NonEditableValueField {...units.kg} value={wheels && crossDifference(wheels)} leastDecimals={2} />
      </SheetLine>
      <SheetLine label="Weight Dist Target / Actual">
        {field('rWeightFTarget', 'Weight distribution target')}
        <NonEditableValueField {...units['%']} value={rWeightF} limitDecimals={2} />
      </SheetLine>
      <RegulationMinMass total={total} />
    </SheetGroup>
  );
}

/** The least that the rules allow. A car is too light only once all its corners are known. */
function RegulationMinMass({ total }: { total?: number }) {
  const id = useSetupContext(({ carSetup }) => carSetup?.chassisSpecID) ?? '';
  // Nothing is requested while the setup has no chassis specification; the empty id only satisfies
  // the type.
  const { data } = useGetChassisMinWeightSpecByIdQuery({ id }, { enabled: !!id });
  const specification = data?.specification;
  // Some kinds of specification have no `regulationSets`, and the check also narrows the type.
  // Without sets no line is drawn.
  const sets = specification && 'regulationSets' in specification ? specification.regulationSets : null;
  return sets?.filter(notNullish).map(({ name, massMin }, index) => (
    <SheetLine key={index} label={`Min Weight ${name ?? ''}`}>
      <NonEditableValueField
        {...units.kg}
        value={massMin}
        limitDecimals={2}
        textColour={isTooLight(total, massMin) ? 'var(--color-error)' : undefined}
      />
    </SheetLine>
  ));
}
