/** One value for the front and one for the rear axle. */
export interface Axles {
  F: number;
  R: number;
}
interface AxlesAndTotal extends Axles {
  Total: number;
}

/** What a person sets beside the setup. SI units, and accelerations in g. */
export interface PersonInput {
  /** of both wheels of the axle */
  mUnsprung: Axles;
  /** between wheel and spring */
  rHeave: Axles;
  kTyre: Axles;
  /** where the roll axis is at the axle */
  hRoll: Axles;
  hPitch: number;
  gLongRef: number;
  gLatRef: number;
  gLatPeak: number;
  /** of the damper, in all */
  xTravel: Axles;
}

/** What follows from the setup. SI units, unless it says otherwise. */
export interface SetupInput {
  /** with ballast */
  mCar: number;
  rWeightF: number;
  xWheelbase: number;
  xTrack: Axles;
  kHeave: Axles;
  /** N/mm */
  kHeaveMain: Axles;
  /** N/mm */
  kHeaveTender: Axles;
  xSpringFree: Axles;
  /** As set at the spring. */
  xPreload: Axles;
  /** mm, where the second spring takes over */
  xCross: Axles;
  /** of the car with the reference preload */
  hRide: Axles;
}

export type CalculationInput = PersonInput & SetupInput;
export type Calculation = ReturnType<typeof calculate>;

/** m/s² */
const g = 9.806;
const degrees = 180 / Math.PI;

/** m by which the springs are pressed together where the car has its reference ride height. */
export const referencePreload: Axles = { F: 0.0049, R: 0.0029 };
/** Shares of its travel that the damper keeps for the ride. */
const rideZone = { compression: { F: 0.4, R: 0.54 }, rebound: { F: 0.2, R: 0.12 } };

/** mm */
const xTenderFree = 152;
const xTenderSeat = 12.67;

const perAxle = (read: (axle: keyof Axles) => number): Axles => ({ F: read('F'), R: read('R') });
const withTotal = ({ F, R }: Axles): AxlesAndTotal => ({ F, R, Total: F + R });

/** The vehicle dynamics of the car with a main and a tender spring in heave. Lengths that end in a comment are in mm. */
export function calculate(input: CalculationInput) {
  const { mCar, mUnsprung, rWeightF, xWheelbase, xTrack, rHeave, kTyre, hRoll, xTravel, kHeaveTender } = input;
  const kSpring = input.kHeave;
  const share: Axles = { F: rWeightF, R: 1 - rWeightF };

  const mCarSprung = mCar - mUnsprung.F - mUnsprung.R;
  const xCoG: Axles = { F: share.R * xWheelbase, R: share.F * xWheelbase };
  const kHeaveBody = perAxle((axle) => kSpring[axle] / rHeave[axle] ** 2);
  const kHeave = perAxle((axle) => (2 * kHeaveBody[axle] * kTyre[axle]) / (kHeaveBody[axle] + kTyre[axle]));

  const xPreload = perAxle((axle) => input.xSpringFree[axle] - input.xPreload[axle]);
  const hRide = perAxle((axle) => {
    const force = (xPreload[axle] - referencePreload[axle]) * kSpring[axle];
    return force / rHeave[axle] ** 2 / kHeaveBody[axle] + input.hRide[axle];
  });
  const hCoG = 0.72 + (hRide.F + hRide.R) / 2 - (input.hRide.F + input.hRide.R) / 2;

  const MPitchTotal = mCar * input.gLongRef * g * hCoG;
  const MRollTotal = mCar * input.gLatRef * g * hCoG;
  const kTyrePitch = ((kTyre.F * xCoG.F ** 2 + kTyre.R * xCoG.R ** 2) / degrees) * 2;
  const aTyrePitch = MPitchTotal / kTyrePitch;
  const MPitchBody = (hCoG - input.hPitch) * mCarSprung * g;
  const kPitchBody = (kHeave.F * xCoG.F ** 2 + kHeave.R * xCoG.R ** 2) / degrees;

  const kRoll = perAxle((axle) => (2 * kHeaveBody[axle] * xTrack[axle] ** 2) / 4 / degrees);
  const FLat01 = perAxle((axle) => mCar * share[axle] * g);
  const MRollBody = withTotal(perAxle((axle) => FLat01[axle] * (hCoG - hRoll[axle])));
  const aRoll01 = MRollBody.Total / (kRoll.F + kRoll.R);
  const dgRollBody = aRoll01;
  const aRollPeak = (dgRollBody * input.gLatPeak) / degrees;
  const xWheel1 = perAxle((axle) => (xTrack[axle] / 2) * 1000 * Math.sin(aRollPeak)); // mm
  const xSpring1 = perAxle((axle) => xWheel1[axle] / rHeave[axle]); // mm
  const kRollTyre = ((kTyre.F * xTrack.F ** 2) / 2 + (kTyre.R * xTrack.R ** 2) / 2) / degrees;
  const dgRollTyre = MRollTotal / kRollTyre;
  const dgRollTotal = dgRollTyre + dgRollBody;

  const dFzLatSprung = withTotal(perAxle((axle) => (aRoll01 * kRoll[axle]) / xTrack[axle]));
  const dFzLatMechanical = perAxle((axle) => (hRoll[axle] / xTrack[axle]) * FLat01[axle]);
  const dFzLat = withTotal(perAxle((axle) => dFzLatSprung[axle] + dFzLatMechanical[axle]));
  const rRoll = perAxle((axle) => dFzLat[axle] / dFzLat.Total);
  const rRollMechanical = perAxle((axle) => dFzLatSprung[axle] / dFzLatSprung.Total);
  const rTLLTDWD = perAxle((axle) => rRoll[axle] / share[axle]);

  const FPreload = perAxle((axle) => xPreload[axle] * kSpring[axle]);
  const FPreloadHub = perAxle((axle) => FPreload[axle] / rHeave[axle]);
  const FMass = perAxle((axle) => ((mCar * share[axle] - mUnsprung[axle]) / 2) * g);
  const xSpringFullDroop = perAxle((axle) => (FMass[axle] - FPreloadHub[axle]) / kHeaveBody[axle]);
  const xSpringTotal = perAxle((axle) => xSpringFullDroop[axle] / rHeave[axle]);
  const { compression, rebound } = rideZone;
  const travelLeft = (zone: Axles) => perAxle((axle) => (xTravel[axle] * zone[axle] - xSpringTotal[axle]) * 1000);
  const xDamperRideCompression = travelLeft(compression); // mm
  const reboundLeft = travelLeft(rebound);
  const xDamperRideRebound = perAxle((axle) => -reboundLeft[axle]); // mm

  const xTenderDelta = perAxle((axle) => FPreload[axle] / kHeaveTender[axle]); // mm
  const xTender = perAxle((axle) => xTenderFree - xTenderDelta[axle]); // mm
  const xCrossOver = perAxle((axle) => xTender[axle] - input.xCross[axle] + xTenderSeat); // mm
  const xRateSwitchPoint = perAxle((axle) => ((kHeaveTender[axle] * xCrossOver[axle]) / kSpring[axle]) * 1000); // mm
  const xRateSwitchPointStatic = perAxle((axle) => xRateSwitchPoint[axle] - xSpringTotal[axle] * 1000); // mm
  const xRateSwitchMargin = perAxle((axle) => xRateSwitchPointStatic[axle] - xSpring1[axle]); // mm
  const rRateSwitchMargin = perAxle((axle) => Math.abs(xRateSwitchMargin[axle]) / xSpring1[axle]);

  const aPitch = Math.atan(MPitchBody / kPitchBody / degrees);
  const xDamper01 = perAxle((axle) => aPitch * xCoG[axle] * input.gLongRef * 1000); // mm
  const xDamper01Total: Axles = {
    F: xSpringTotal.F * 1000 + xDamper01.F, // mm
    R: xSpringTotal.R * 1000 - xDamper01.R, // mm
  };

  return {
    mCarSprung,
    xCoG,
    kHeaveBody,
    kHeave,
    hCoG,
    MPitchTotal,
    MRollTotal,
    kTyrePitch,
    aTyrePitch,
    MPitchBody,
    kPitchBody,
    kRoll,
    FLat01,
    MRollBody,
    aRoll01,
    dgRollBody,
    xWheel1,
    xSpring1,
    kRollTyre,
    dgRollTyre,
    dgRollTotal,
    dFzLatSprung,
    dFzLatMechanical,
    dFzLat,
    rRoll,
    rRollMechanical,
    rTLLTDWD,
    xPreload,
    hRide,
    FPreload,
    FPreloadHub,
    xTenderDelta,
    xTender,
    FMass,
    xSpringTotal,
    xSpringFullDroop,
    xCrossOver,
    xRateSwitchPoint,
    xRateSwitchPointStatic,
    xRateSwitchMargin,
    rRateSwitchMargin,
    xDamperRideCompression,
    xDamperRideRebound,
    xDamper01,
    xDamper01Total,
  };
}
