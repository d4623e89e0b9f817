import { useGetChassisMinWeightSpecByIdQuery } from '../../../api/generated/operations/GetChassisMinWeightSpecById.ts';
import { notNullish } from '../../../domain/guards.ts';
import { hasRequiredRoles } from '../../../frame/base/loginChecks.ts';
import { NonEditableValueField } from '../../../ui/NonEditableValueField.tsx';
import { CarField } from '../../fields/CarField.tsx';
import { useSetupContext } from '../../runtime/SetupContextProvider.tsx';
import { type Wheels, weightOf, wheelsOf } from '../../tabs/masses.ts';
import type { Block, BlockPartProps, Roles } from '../car.ts';
import { units } from '../units.ts';
import { SheetGroup, SheetLine } from './SheetGroup.tsx';

type Weighing = 'massSetup' | 'massOutOfGarage' | 'massRegulation' | 'massTeam';

/** The block of one weighing of the car. */
export const masses = (at: Weighing, title: string): Block => ({ at, title, groups: [{ View: MassGroup }] });

/** The same where only some people set the target of the weight distribution. */
export const massesWithTargetOf = (roles: Roles, at: Weighing, title: string): Block => ({
  at,
  title,
  groups: [{ View: (props) => <MassGroup {...props} targetRoles={roles} /> }],
});

const crossDifference = ([fl, fr, rl, rr]: Wheels) => Math.abs(fl + rr - fr - rl);

/** Kilograms on the four wheels, and what follows once all of them have been weighed. */
function MassGroup({ at, car, targetRoles }: BlockPartProps & { targetRoles?: Roles }) {
  const mass = useSetupContext(({ carSetup }) => carSetup?.[at as Weighing]);
  const wheels = wheelsOf(mass);
  const { total, rWeightF } = wheels ? weightOf(wheels) : {};
  const corner = (value: string, label: string) => <CarField car={car} value={`${at}.${value}`} aria-label={label} />;
  return (
    <SheetGroup>
      <SheetLine label="Front">
        {corner('mCarFL', 'Front left')}
        {corner('mCarFR', 'Front right')}
      </SheetLine>
      <SheetLine label="Rear">
        {corner('mCarRL', 'Rear left')}
        {corner('mCarRR', 'Rear right')}
      </SheetLine>
      <SheetLine label="Total / Cross">
        <NonEditableValueField {...units.kg} value={total} limitDecimals={1} />
        <NonEditableValueField {...units.kg} value={wheels && crossDifference(wheels)} limitDecimals={2} />
      </SheetLine>
      <SheetLine label="Weight Dist Target / Actual">
        <CarField
          car={car}
          value={`${at}.rWeightFTarget`}
          aria-label="Weight distribution target"
          isRead={!hasRequiredRoles(targetRoles)}
        />
        <NonEditableValueField {...units['%']} value={rWeightF} limitDecimals={2} />
      </SheetLine>
      <RegulationMinMass total={total} />
    </SheetGroup>
  );
}

/** The least that the rules allow. A car is too light only once all its corners are known. */
function RegulationMinMass({ total }: { total?: number }) {
  const id = useSetupContext(({ carSetup }) => carSetup?.chassisSpecID) ?? '';
  const { data } = useGetChassisMinWeightSpecByIdQuery({ id }, { enabled: !!id });
  const specification = data?.specification;
  const sets = specification && 'regulationSets' in specification ? specification.regulationSets : null;
  return sets?.filter(notNullish).map(({ name, massMin }, index) => (
    <SheetLine key={index} label={`Min Weight ${name ?? ''}`}>
      <NonEditableValueField
        {...units.kg}
        value={massMin}
        limitDecimals={2}
        textColour={total && massMin && total < massMin ? 'var(--color-error)' : undefined}
      />
    </SheetLine>
  ));
}
