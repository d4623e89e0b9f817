import { useGetChassisAeroSpecByIdQuery } from '../../../api/generated/operations/GetChassisAeroSpecById.ts';
import { useGetChassisAntiRollBarSpecByIdQuery } from '../../../api/generated/operations/GetChassisAntiRollBarSpecById.ts';
import { useGetChassisBevelSetSpecsByIdQuery } from '../../../api/generated/operations/GetChassisBevelSetSpecsById.ts';
import { useGetChassisBumpRubberSpecByIdQuery } from '../../../api/generated/operations/GetChassisBumpRubberSpecById.ts';
import { useGetChassisDamperSpecByIdQuery } from '../../../api/generated/operations/GetChassisDamperSpecById.ts';
import { useGetChassisDifferentialSpecByIdQuery } from '../../../api/generated/operations/GetChassisDifferentialSpecById.ts';
import { useGetChassisDropGearSpecsByIdQuery } from '../../../api/generated/operations/GetChassisDropGearSpecsById.ts';
import { useGetChassisGearSpecsByIdQuery } from '../../../api/generated/operations/GetChassisGearSpecsById.ts';
import { useGetChassisHelperSpringSpecByIdQuery } from '../../../api/generated/operations/GetChassisHelperSpringSpecById.ts';
import { useGetChassisKinematicExtSpecByIdQuery } from '../../../api/generated/operations/GetChassisKinematicExtSpecById.ts';
import { useGetChassisKinematicIntSpecByIdQuery } from '../../../api/generated/operations/GetChassisKinematicIntSpecById.ts';
import { useGetChassisReboundSpringSpecByIdQuery } from '../../../api/generated/operations/GetChassisReboundSpringSpecById.ts';
import { useGetChassisSpecByIdQuery } from '../../../api/generated/operations/GetChassisSpecById.ts';
import { useGetChassisSpringSpecByIdQuery } from '../../../api/generated/operations/GetChassisSpringSpecById.ts';
import { useGetChassisTorsionBarSpecByIdQuery } from '../../../api/generated/operations/GetChassisTorsionBarSpecById.ts';
import { damperClicks } from './damperClicks.ts';
import {
  type Fits,
  isForGear,
  isOfAxle,
  isOfPowertrain,
  isShownAtAxle,
  isSpecAllowedAtLocation,
} from './offered-specs.ts';

type SpecsQuery = (
  variables: { id: string },
  options: { enabled: boolean },
) => {
  data?: { specification: object | null };
  isError: boolean;
  refetch: (options: { cancelRefetch: boolean }) => unknown;
};

/** A kind of element of which a setup chooses the specification, among those of its chassis. */
export interface SpecificationKind {
  useSpecs: SpecsQuery;
  /** Where the answer has them. */
  list: string;
  /** Without it every one is offered. */
  fits?: Fits;
  isSorted?: boolean;
  /** Where the setup has the chosen id; without it at the key and "ID". */
  savedAt?: (fieldKey: string) => string;
  /** Under which the changes have it, where they leave the id out. */
  changedAt?: (fieldKey: string) => string;
  /** What else changes in the setup when another one is chosen, by its names. */
  below?: typeof damperClicks;
  /** The part that was built in for a specification goes when another one is chosen. */
  hasPart?: boolean;
  /** Shows until the list is there. */
  loading?: string;
}

/** Of a whole axle. */
const kinematics = { fits: isOfAxle, isSorted: true, changedAt: (key: string) => `${key}.name` };

/** What is fitted at a corner or an axle. */
const elastic = { fits: isSpecAllowedAtLocation, isSorted: true, loading: 'Loading springs...' };

export const specificationKinds = {
  aeroPackage: {
    useSpecs: useGetChassisAeroSpecByIdQuery,
    list: 'aeroPackageSpecs',
    savedAt: () => 'aeroPackage.specificationID',
    loading: 'Loading aero packages...',
  },
  kinematicsExternal: {
    useSpecs: useGetChassisKinematicExtSpecByIdQuery,
    list: 'kinematicsExternalSpecs',
    ...kinematics,
    loading: 'Loading external kinematics...',
  },
  kinematicsInternal: {
    useSpecs: useGetChassisKinematicIntSpecByIdQuery,
    list: 'kinematicsInternalSpecs',
    ...kinematics,
    loading: 'Loading internal kinematics...',
  },
  spring: { useSpecs: useGetChassisSpringSpecByIdQuery, list: 'springSpecs', ...elastic, hasPart: true },
  bevelSet: {
    useSpecs: useGetChassisBevelSetSpecsByIdQuery,
    list: 'powertrain.bevelSetSpecs',
    loading: 'Loading bevel sets...',
  },
  dropGear: {
    useSpecs: useGetChassisDropGearSpecsByIdQuery,
    list: 'powertrain.dropGearSpecs',
    loading: 'Loading drop gears...',
  },
  differential: {
    useSpecs: useGetChassisDifferentialSpecByIdQuery,
    list: 'powertrain.differentialSpecs',
    fits: isOfPowertrain,
  },
  gear: {
    useSpecs: useGetChassisGearSpecsByIdQuery,
    list: 'powertrain.gearSpecs',
    fits: isForGear,
    loading: 'Loading gears...',
    savedAt: (key) => key.replace(/\.([^.]+)$/, '[gearNumber=$1].specificationID'),
  },
  gearbox: {
    useSpecs: useGetChassisSpecByIdQuery,
    list: 'powertrain.gearBoxSpecs',
    loading: 'Loading gearboxes...',
  },
  helperSpring: {
    useSpecs: useGetChassisHelperSpringSpecByIdQuery,
    list: 'helperSpringSpecs',
    ...elastic,
    hasPart: true,
  },
  reboundSpring: {
    useSpecs: useGetChassisReboundSpringSpecByIdQuery,
    list: 'reboundSpringSpecs',
    ...elastic,
    hasPart: true,
  },
  torsionBar: {
    useSpecs: useGetChassisTorsionBarSpecByIdQuery,
    list: 'torsionBarSpecs',
    ...elastic,
    hasPart: true,
    // It takes the place of the spring.
    savedAt: (key) => `${key.replace('.torsionBar.', '.spring.')}ID`,
  },
  damper: {
    useSpecs: useGetChassisDamperSpecByIdQuery,
    list: 'damperSpecs',
    ...elastic,
    loading: 'Loading dampers...',
    hasPart: true,
    below: damperClicks,
  },
  stop: {
    useSpecs: useGetChassisBumpRubberSpecByIdQuery,
    list: 'bumpRubberSpecs',
    ...elastic,
    loading: 'Loading bump stops...',
  },
  antiRollBar: {
    useSpecs: useGetChassisAntiRollBarSpecByIdQuery,
    list: 'antiRollBarSpecs',
    ...elastic,
    fits: isShownAtAxle,
    hasPart: true,
  },
} satisfies Record<string, SpecificationKind>;
