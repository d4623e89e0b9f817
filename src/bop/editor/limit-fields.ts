/*
 * Describes as data which limits of a car stand together and under which labels; the rendering is
 * left to the section component. Most groups are constant, but the engine group is a function,
 * because two of its labels quote values of the car being edited. Names are checked against
 * `CarBopValues`, so a misspelt limit doesn't compile.
 */
import type { CarBopValues } from '../record/bop-values.ts';

/**
 * `boost` is a list of rows and `_id` an identity, so neither fits a single input. Text values
 * such as `make` still pass this type, so the rows themselves must name numeric ones.
 */
type LimitName = Exclude<keyof CarBopValues, '_id' | 'boost'>;
type Input = { name: LimitName; label?: string };
/**
 * A row needs at least one input, as the section reads `inputs[0].name` for its key.
 */
export type LimitRow = { label: string; inputs: readonly Input[] };

const one = (label: string, name: LimitName): LimitRow => ({ label, inputs: [{ name }] });
/**
 * The order given is the order on screen, and the first name becomes the row's key, so it must not
 * open another row of the same section.
 */
const two = (label: string, first: Input, second: Input): LimitRow => ({ label, inputs: [first, second] });

/** The limits of a car as a bulletin groups them. Where a row has no labels of its own, those above it hold. */
export const limitSections: { title: string; rows: readonly LimitRow[] }[] = [
  {
    title: 'Aerodynamics',
    rows: [
      two('Minimum ride height', { name: 'hRideFmin', label: 'Front' }, { name: 'hRideRmin', label: 'Rear' }),
      two('Rake', { name: 'aRakeMin', label: 'Min' }, { name: 'aRakeMax', label: 'Max' }),
      two('Wing', { name: 'aWingRmin' }, { name: 'aWingRmax' }),
      one('Wing Z', 'zWingMin'),
    ],
  },
  {
    title: 'Suspension & Mass',
    rows: [
      two('Front camber', { name: 'aCamberFmin', label: 'Min' }, { name: 'aCamberFmax', label: 'Max' }),
      two('Rear camber', { name: 'aCamberRmin' }, { name: 'aCamberRmax' }),
      one('Min ballast', 'mCarBallastMin'),
      one('Min empty mass', 'mCarWeightEmptyMin'),
      one('Min total mass', 'mCarWeightTotalMin'),
    ],
  },
  {
    title: 'Fuel',
    rows: [
      two(
        'Maximum fuel capacity',
        { name: 'mFuelMassCapacityMax', label: 'Mass' },
        { name: 'VFuelVolumeCapacityMax', label: 'Volume' },
      ),
      two('Maximum refuel', { name: 'mRefuelMassMax', label: 'Mass' }, { name: 'VRefuelVolumeMax', label: 'Volume' }),
      one('Fuel restrictor', 'xFuelRestrictorMax'),
      one('Refuel restrictor', 'xRefuelRestrictorMax'),
      one('Maximum stint energy', 'EStintMax'),
    ],
  },
];

/** `below` and `above` are the speeds that two of the limits refer to. */
export const engineRows = (below: number | null | undefined, above: number | null | undefined): LimitRow[] => [
  one('Air restrictor max', 'xAirRestrictorMax'),
  one('Lambda min', 'rLambdaMin'),
  one('Engine power max', 'PEngineMax'),
  one('Engine RPM max', 'nEngineMax'),
  one('Max power curve ref velocity', 'rPowerCurveReference'),
  one(`Max power curve below ${below ?? '-'} kph (Peak)`, 'vPowerCurveBelowRefVelocity'),
  one('Power gain ref velocity', 'vPowerGainReference'),
  one(`Power gain above ${above ?? '-'} kph (%)`, 'rPowerGainAboveRefVelocity'),
];
