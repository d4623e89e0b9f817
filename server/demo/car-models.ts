import { update } from '../write.ts';
import { type Demo, degrees, mm, round } from './add.ts';

interface Model {
  style: string;
  /** Ride heights front and rear (mm), the least that the rules allow, and the weight of the car (kg). */
  heights: [front: number, rear: number];
  least: number;
  mass: number;
  rBrakeF: number;
}

/** One car of each model that has a setup sheet of its own. The second Tatuus is lower than it may be. */
const models: Model[] = [
  { style: 'AMGGT3C190', heights: [62, 84], least: 55, mass: 1320, rBrakeF: 0.55 },
  { style: 'AMGGT3C190QDR', heights: [60, 82], least: 55, mass: 1315, rBrakeF: 0.548 },
  { style: 'AMGGT4C190', heights: [98, 112], least: 90, mass: 1440, rBrakeF: 0.6 },
  { style: 'F218_2020', heights: [28, 46], least: 20, mass: 720, rBrakeF: 0.57 },
  { style: 'F319', heights: [19, 34], least: 15, mass: 680, rBrakeF: 0.565 },
  { style: 'HALVERN_FES09', heights: [40, 62], least: 35, mass: 840, rBrakeF: 0.62 },
  { style: 'HALVERN_XE', heights: [210, 225], least: 180, mass: 1780, rBrakeF: 0.52 },
  { style: 'KRFES07', heights: [38, 60], least: 35, mass: 903, rBrakeF: 0.61 },
  { style: 'TATUUS_T318', heights: [32, 45], least: 30, mass: 665, rBrakeF: 0.56 },
  { style: 'TATUUS_T421', heights: [26, 40], least: 30, mass: 650, rBrakeF: 0.555 },
  { style: 'VORTAN_ORECA_LMP2', heights: [45, 52], least: 40, mass: 1005, rBrakeF: 0.535 },
  { style: 'ZELT318', heights: [30, 44], least: 25, mass: 690, rBrakeF: 0.57 },
  { style: 'ZELT421', heights: [33, 47], least: 30, mass: 655, rBrakeF: 0.56 },
];

function setupOf({ style, heights: [front, rear], least, mass, rBrakeF }: Model) {
  const rWeightF = 0.48;
  const [mFront, mRear] = [rWeightF, 1 - rWeightF].map((share) => round((mass * share) / 2, 1));
  const weighed = { mCarFL: mFront, mCarFR: mFront, mCarRL: mRear, mCarRR: mRear };
  const masses = { ...weighed, mCarTotal: mass, rWeightF, rCarCross: 0.5, rWeightFTarget: 0.485 };
  const wheel = (height: number, camber: number, toe: number) => ({
    hRide: mm(height),
    suspension: { aCamber: degrees(camber), xToe: mm(toe), xBumpStopGap: mm(10) },
  });
  return {
    title: `${style} baseline`,
    setupInfo: 'As it left the workshop',
    setupSheetStyle: style,
    frontLeft: wheel(front, -3.4, -1),
    frontRight: wheel(front, -3.4, -1),
    rearLeft: wheel(rear, -2.2, 1.5),
    rearRight: wheel(rear, -2.2, 1.5),
    // Measured at points above the floor, 79 mm in front and 180 mm at the back.
    front: { hRide: mm(front), hRideRegulation: mm(least), hRideMeasurement: mm(front + 79) },
    rear: { hRide: mm(rear), hRideRegulation: mm(least), hRideMeasurement: mm(180 - rear) },
    massSetup: masses,
    massRegulation: masses,
    massOutOfGarage: masses,
    mBallasts: { floor: 12, nose: 2.5 },
    brakeSystem: { rBrakeF },
    info: { tyreCompound: 'Medium' },
  };
}

/** Setups that belong to no run. Their owner finds them in the profile, and can give them to any run. */
export function addCarModels(
  { add, context }: Demo,
  ownerID: string,
  car: { chassisID: string; chassisSpecID: string },
) {
  const userSetupIDs = models.map((model) => {
    const id = add('CarSetup', { ...setupOf(model), ...car, engineerID: ownerID });
    const assembly = { type: 'CHASSIS', name: model.style, reference: model.style, chassisSpecID: car.chassisSpecID };
    // What is chosen from the specification is stored on the parts of a car.
    update(context, 'CarSetup', id, { chassisAssemblyID: add('AnyAssembly', { ...assembly, carSetupID: id }) });
    return id;
  });
  update(context, 'Person', ownerID, { userSetupIDs });
}
