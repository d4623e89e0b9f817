/*
 * Works out what follows in a setup from a changed ride height, camber, caster measurement or
 * steering part. A rule gets the new value and the setup, and gives back dotted paths with their
 * values. The rules for a corner's height, its camber and the height of an axle share `heightsOf`,
 * which needs the partner's values for the means. Angles are in radians.
 */
import type { Fields } from '../record-path.ts';
import {
  atAxles,
  atCorners,
  type Corner,
  cornersOf,
  type Derived,
  degrees,
  from,
  type Length,
  meanOfAxle,
  type Rules,
  withValues,
} from './rule.ts';

/** The drop of a corner and the travel left in its damper, in metres, by ride height and camber. */
const geometry = {
  front: {
    // Without camber this is 0.08565 - height: a height of 0.03 leaves 0.05565.
    drop: (height: number, camber: number) => 0.1515 * Math.sin(-camber) + 0.705 * Math.cos(-camber) - 0.61935 - height,
    // The same as 0.0083 + 0.715 * height: 0.03 gives 0.02975.
    damperTravel: (height: number) => 0.029 - (-0.715 * height + 0.0207),
  },
  rear: {
    drop: (height: number, camber: number) => 0.0875 * Math.sin(-camber) + 0.702 * Math.cos(-camber) - 0.45927 - height,
    damperTravel: (height: number) => 0.059 - (-0.795 * height + 0.0583),
  },
};

/**
 * The travel goes to both dampers of the axle, so the corner that is worked out last decides.
 */
function heightsOf({ corner, partner, axle }: Corner, height: Length, setup: Fields): Derived {
  const { drop, damperTravel } = geometry[axle];
  const dropHere = from(height, (value) => drop(value, setup[corner]?.suspension?.aCamber ?? 0));
  const travel = from(height, damperTravel);
  return {
    [`${corner}.hRideMeasurement`]: dropHere,
    [`${axle}.hRide`]: meanOfAxle(height, setup[partner]?.hRide),
    [`${axle}.hRideMeasurement`]: meanOfAxle(dropHere, setup[partner]?.hRideMeasurement),
    [`${corner}.damper.xDamperMax`]: travel,
    [`${partner}.damper.xDamperMax`]: travel,
  };
}

const casterOffsets: Record<string, number> = { STD: degrees(8.06), OPT18: degrees(6.41), OPT20: degrees(8.06) };
const casterOf = (measured: Length, steeringArm: string) =>
  from(measured, (value) => value + (casterOffsets[steeringArm] ?? 0));

const steeringRatios: Record<string, Record<string, number>> = {
  STD: { '6T': 17.2, '7T': 14.5 },
  OPT18: { '6T': 15.1, '7T': 12.7 },
  OPT20: { '6T': 18.9, '7T': 15.9 },
};
/**
 * Empty while a part is not chosen, but 0 for a pair that is not in the table.
 */
const steeringRatioOf = ({ steering }: Fields) => {
  const { steeringArm, steeringPinion } = steering ?? {};
  return steeringArm && steeringPinion ? (steeringRatios[steeringArm]?.[steeringPinion] ?? 0) : null;
};

export const F218_2020: Rules = {
  ...atCorners('hRide', heightsOf),
  ...atCorners('suspension.aCamber', (corner, _, setup) => {
    // Without a height nothing is derived, and the camber changes no other value.
    const height = setup[corner.corner]?.hRide;
    return from(height, Number) === null ? {} : heightsOf(corner, height, setup);
  }),
  /** Both corners move by as much as the axle does. One that is empty takes the height of the axle. */
  ...atAxles('hRide', (axle, height: Length, setup) => {
    const [left, right] = cornersOf(axle);
    const leftBefore: Length = setup[left.corner]?.hRide;
    const rightBefore: Length = setup[right.corner]?.hRide;
    // With 0.030 and 0.034 the axle stood at 0.032. Set to 0.040, it moves the corners to 0.038
    // and 0.042.
    const before = meanOfAxle(leftBefore ?? rightBefore, rightBefore) ?? 0;
    const move = (corner: Length) => from(height, (value) => value + (corner ?? before) - before);
    const moved = { [`${left.corner}.hRide`]: move(leftBefore), [`${right.corner}.hRide`]: move(rightBefore) };
    // Both new heights have to be in the setup first, or the mean would take the partner's old
    // one. The right corner then also sees what the left one gave.
    const withLeft = { ...moved, ...heightsOf(left, move(leftBefore), withValues(setup, moved)) };
    // The height that was entered comes last, over the means from both corners.
    return {
      ...withLeft,
      ...heightsOf(right, move(rightBefore), withValues(setup, withLeft)),
      [`${axle}.hRide`]: height ?? null,
    };
  }),
  ...atCorners('suspension.aCasterMeasurement', ({ corner, axle }, measured, setup) => ({
    [`${corner}.suspension.aCaster`]:
      axle === 'front'
        ? casterOf(measured, setup.steering?.steeringArm)
        : from(measured, (value) => value - degrees(14.01)),
  })),
  'steering.steeringArm': (steeringArm, setup) => ({
    'steering.rSteerF': steeringRatioOf(setup),
    ...Object.fromEntries(
      cornersOf('front').map(({ corner }) => [
        `${corner}.suspension.aCaster`,
        steeringArm ? casterOf(setup[corner]?.suspension?.aCasterMeasurement, steeringArm) : null,
      ]),
    ),
  }),
  'steering.steeringPinion': (_, setup) => ({ 'steering.rSteerF': steeringRatioOf(setup) }),
  'rear.hRideMeasurement': (measured, setup) =>
    Object.fromEntries(
      cornersOf('rear').map(({ corner }) => {
        // A height of 0 counts as empty here.
        const height: Length = setup[corner]?.hRide;
        return [`${corner}.hRideMeasurement`, height ? from(measured, (value) => value - height) : null];
      }),
    ),
};
