/**
 * Composes the list of setup paths that the search field suggests. Short field names are prefixed
 * twice, first with their component and then with the part of the car, which gives paths such as
 * setup.front.spring.dSpring. Lists shared by several parts are written once and spread into each.
 * Everything is computed when the module loads and stays constant.
 */
type Fields = readonly string[];

/** "spring.dSpring", "spring.kSpring" */
const inside = (group: string, ...fields: Fields) => fields.map((field) => `${group}.${field}`);

const geometry = ['aCamber', 'aCaster', 'aToe', 'hRide', 'xToe'];
/**
 * Each of these has a measured counterpart: aCamber and aCamberMeasurement.
 */
const measured = geometry.map((field) => `${field}Measurement`);

/**
 * What axles and wheels have in common. An entry added here appears six times in the result, for
 * two axles and four wheels.
 */
const elements = [
  ...inside('spring', 'dSpring', 'kSpring', 'xSpringPreload', 'specification.name'),
  ...inside('helperSpring', 'kHelperSpring', 'specification.name'),
  ...inside('reboundSpring', 'kSpring', 'specification.name'),
  ...inside('bumpStop', 'xBumpStopGap', 'specification.name'),
  ...inside('droopStop', 'xDroopStopGap', 'specification.name'),
  ...inside('externalBumpStop', 'xExternalBumpStopGap', 'specification.name'),
  ...inside('damper', 'specification.name', 'gasPressure', 'xDamperMax'),
  ...inside('damper', ...[0, 1, 2, 3].map((adjuster) => `adjusters.${adjuster}.value`)),
  ...geometry,
  ...measured,
  'hRideChassis',
  'hRideRegulation',
];

const end = [
  ...elements,
  ...inside('antiRollBar', 'kARB', 'position1', 'position2', 'specification.name'),
  ...inside('thirdElement', 'kSpring', 'hBumpStopPacker', 'xBumpStopGap'),
  ...inside('kinematics', 'name'),
];

/**
 * Camber, caster and toe occur twice for a wheel, directly and below "suspension":
 * setup.frontLeft.aCamber and setup.frontLeft.suspension.aCamber are different paths.
 */
const corner = [
  ...elements,
  'pTyreTarget',
  ...inside('suspension', 'aCamber', 'aCaster', 'aToe', 'hCamberShim', 'hPushRodShim', 'hToeShim', 'hBumpStopPacker'),
  ...inside('brake', 'hBrakeCaliperBlanking', 'hBrakeDiscBlanking', 'rBrakeDiscBlanking'),
];

const mass = ['mCarFL', 'mCarFR', 'mCarRL', 'mCarRR', 'mCarTotal', 'rCarCross', 'rWeightF', 'rWeightFTarget'];

const powertrain = [
  ...['differentialConfigName', 'aDiffRampCoast', 'aDiffRampDrive', 'MDiffPreloadCold', 'MDiffPreloadHot'],
  ...['NFrictionFaces', 'PPowerLevel', 'rBevelSet', 'rDropGear', 'dAirRestrictor'],
];

/**
 * Every name is combined with every field beside it. The four mass groups with their eight fields
 * give 32 paths, from setup.massTeam.mCarFL onwards.
 */
const groups: [names: Fields, fields: Fields][] = [
  [['front', 'rear'], end],
  [['frontLeft', 'frontRight', 'rearLeft', 'rearRight'], corner],
  [['massTeam', 'massSetup', 'massRegulation', 'massOutOfGarage'], mass],
  [['aero'], ['aFlapF', 'aFlapFL', 'aFlapFR', 'aFlapR', 'aSplitterF', 'hGurneyF', 'hGurneyR', 'hSplitterF']],
  [['aeroPackage'], ['specification.name', 'aeroElements.0.position', 'aeroElements.0.positionName']],
  [['brakeSystem'], ['rBrakeF', 'rBrakePedal', 'masterCylinderFSpec', 'masterCylinderRSpec']],
  [['powertrain', 'powertrainFront', 'powertrainCentral', 'powertrainRear'], powertrain],
  [['steering'], ['rSteerF', 'steeringArm', 'steeringPinion']],
  [['info'], ['NIssue', 'setupComments', 'tyreCompound', 'engineID', 'gearboxID']],
];

/** What is offered for an element of the overview. Any other path of a setup can be typed. */
export const selectableSetupPaths: readonly string[] = [
  ...groups.flatMap(([names, fields]) => names.flatMap((name) => inside(`setup.${name}`, ...fields))),
  ...inside('setup', 'title', 'setupInfo'),
];
