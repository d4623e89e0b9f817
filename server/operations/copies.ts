import type { Fields } from '../store.ts';
import { newId } from '../write.ts';

/**
 * What a value tells about: the car, which it follows into its next runs; the run or setup itself, which a copy is made
 * for; or the moment, such as an amount that was filled in or a time, which a copy leaves behind.
 */
export type Kind = 'car' | 'run' | 'moment';

/** The fields of all records that are copied, and of the records inside them. A star stands for all others. */
export const FIELDS: Record<string, Record<Kind, string>> = {
  AnyAssembly: {
    car: 'chassisPartID',
    run: `assemblyTemplateID chassisMeasurements chassisSpecID decommissioned locationID name reference
      tagIDs type userEnumAssemblyTypeID`,
    moment: 'carSetupID createdAt current drivenRunIDs manualTracking parentID trackingSourceRecords updatedAt',
  },
  // Another iteration is the same thing again, with whatever it is built of.
  AnySpecification: {
    car: '',
    run: '*',
    moment: `_id createdAt lastModifiedByID nextIterationID prevIterationID released releaseDate rootSpecificationID
      updatedAt version`,
  },
  CarInfo: {
    car: 'batteryID customIDs driveshaftID engineID gearboxID inverterID',
    run: 'setupComments tyreCompound',
    moment: 'NIssue',
  },
  // What the wheels weigh is the car's; how the weight should lie on them is the setup's.
  CarMass: {
    car: 'mCarFL mCarFR mCarRL mCarRR mCarTotal rCarCross rWeightF',
    run: 'rWeightFTarget',
    moment: '',
  },
  CarSetup: {
    car: 'chassisID contestantID driverID engineerID teamID',
    run: `aero aeroPackage brakeSystem chassisSpecID custom customSimulationPayload
      customSimulationPayloadEnabled front frontLeft frontRight info massOutOfGarage massRegulation massSetup massTeam
      mBallasts powertrain powertrainCentral powertrainFront powertrainRear rear rearLeft rearRight setupInfo
      setupSheetStyle steering systemsConfigValues title`,
    moment: `chassisAssemblyID chassisSpecRootID createdAt flattened isLocked lastModifiedByID manualEndMileage
      manualStartMileage runSheetID time updatedAt`,
  },
  Package: {
    car: '',
    run: 'chassisSpecID isActive items name teamIDs useAsCopyReference',
    moment: 'authorID isPublic',
  },
  RunPlan: {
    car: 'contestantID',
    run: 'fuelRequired mFuelFullTank runs title tLapExpected trackLayoutID',
    moment: 'createdAt sessionID updatedAt',
  },
  RunPlanRun: {
    car: 'selectedDriverID tyreFLID tyreFRID tyreRLID tyreRRID tyreSetID',
    run: `actionItemsPostRun actionItemsPreRun backgroundColor description fuelDrainedBeforeRun lapSequence mFuelRefuel
      NLapsAttackPower NLapsPrep NLapsPush NLapsQualiPower NLapsSlow NLapsTarget NRun priority reminder setupChanges
      tFuelRefuel tGarageTurnaround tWaitBeforeRun`,
    moment: 'runSheetID',
  },
  RunSheet: {
    car: `chassisAssemblyID consumptions contestantID DFuel driverID engineerID fuelRequired runSheetStyleID skidPlateID
      SoCRequired teamID tyreSetID`,
    run: `info laptimeThresholds runDescription selectedJobListTemplateID tyreFL tyreFR tyrePressureSettings tyreRL
      tyreRR`,
    moment: `associatedKpiFiles brakeComment brakeFL brakeFR brakeMeasurementsFL brakeMeasurementsFR brakeMeasurementsRL
      brakeMeasurementsRR brakePostRunMeasurementsFL brakePostRunMeasurementsFR brakePostRunMeasurementsRL
      brakePostRunMeasurementsRR brakePreRunMeasurementsFL brakePreRunMeasurementsFR brakePreRunMeasurementsRL
      brakePreRunMeasurementsRR brakeRL brakeRR cloudStorageURL controlsComment createdAt dashboard
      dataServiceFileNameOverride dilComments driverComments endTime endTimeLTS endTimeManual engineerComments fastestLap
      finishTyreHeatingBy fuelDrainedBeforeRun isLocked isLockedByLaptimeService issueIDs jobIDs kpiFileName kpiStatus
      kpiUpdatedAt lapCount lapIDs laps lastModifiedByID mFuelAdded mFuelDrainedCatchTank mFuelDrainedMainTank mFuelRunEnd
      mFuelRunStart mFuelUsedPreRun mileage nextRunSheetID NRun NRunTiming prevRunSheetID problemComments qRefuel
      rEnergyAdded rEnergyRunEnd rEnergyRunStart rSOCAdded rSOCRunEnd rSOCRunStart runKPI sessionID setupID simResultIDs
      skidComment skidMeasurement skidPostRunMeasurements skidPreRunMeasurements startTime startTimeLTS startTimeManual
      startTyreHeatingAt systemsComments TCellMaxRunStart TCellMinRunStart tGarageTurnaround thirdPartyRunID
      timingServiceShouldIgnore tRefuel tSessionRemainingOverride tSessionRemainingStartRun tWaitBeforeRun tyreComments
      tyreCompoundTiming updatedAt VFuelAdded weather`,
  },
  RunTyre: {
    car: 'tyreID',
    run: 'pTyreMinStartRun pTyreReference pTyreTarget TTrackReference TTyreReference',
    moment: `hTyreTread mileagePreRun pTyre pTyrePostRun pTyrePostRunBleed pTyrePreRunBleed pTyreSetDown pTyreStartRun
      TTyre TTyreParcFermeExpected TTyrePostRun TTyrePostRunBleed TTyrePreRunBleed TTyreSetdown TTyreSurface`,
  },
};

/** Records inside of others, whose fields are told apart on their own. */
const INNER: Record<string, string> = {
  'CarSetup.info': 'CarInfo',
  'CarSetup.massOutOfGarage': 'CarMass',
  'CarSetup.massRegulation': 'CarMass',
  'CarSetup.massSetup': 'CarMass',
  'CarSetup.massTeam': 'CarMass',
  'RunPlan.runs': 'RunPlanRun',
  'RunSheet.tyreFL': 'RunTyre',
  'RunSheet.tyreFR': 'RunTyre',
  'RunSheet.tyreRL': 'RunTyre',
  'RunSheet.tyreRR': 'RunTyre',
};

const kinds = new Map(
  Object.entries(FIELDS).flatMap(([type, names]) =>
    Object.entries(names).flatMap(([kind, text]) => text.split(/\s+/).map((name) => [`${type}.${name}`, kind])),
  ) as [string, Kind][],
);

const kindOf = (type: string, name: string) => kinds.get(`${type}.${name}`) ?? kinds.get(`${type}.*`);

/** The values of a record that tell about the car, the run, or both. */
export function copyOf(type: string, record: Fields | undefined, ...wanted: Kind[]): Fields {
  const copied = Object.entries(record ?? {}).flatMap(([name, value]) => {
    const inner = INNER[`${type}.${name}`];
    if (Array.isArray(value) && inner) {
      return [[name, value.map((entry) => ({ ...copyOf(inner, entry, ...wanted), _id: newId() }))]];
    }
    if (value && inner) return [[name, copyOf(inner, value, ...wanted)]];
    return wanted.includes(kindOf(type, name) as Kind) ? [[name, value]] : [];
  });
  return Object.fromEntries(copied);
}

/** What is to be done, on the car that does it: records inside hold something of both. */
export function onCar(run: Fields, car: Fields): Fields {
  const both = Object.keys(run).filter(
    (name) => car[name] && typeof car[name] === 'object' && !Array.isArray(car[name]),
  );
  return { ...car, ...run, ...Object.fromEntries(both.map((name) => [name, { ...car[name], ...run[name] }])) };
}
