/*
 * Builds the texts by which simulation types, drivers, runs and simulation results are shown. The
 * functions only read the record they get, and a missing name or number becomes a placeholder or
 * nothing. Both long names of a run begin with the same place, from the race series down to the
 * car, and differ in what follows it.
 */
import type { EnumSimResultSimType } from '../api/generated/enumerations/EnumSimResultSimType.ts';
import { assertUnreachable } from './guards.ts';
import { convertUtcToLocalTime, type Instant } from './zones.ts';

/**
 * The Record type demands a label for each member of the enumeration, so a new simulation type
 * doesn't compile until it is named here.
 */
const simTypeLabels: Record<EnumSimResultSimType, string> = {
  CAR_MODEL_POST: 'Model Post',
  DATA_REPLAY: 'Data Replay',
  DEVELOPMENT: 'Development',
  DYNAMIC_LAP: 'Dynamic Lap',
  EIGHT_POST: '8-Post',
  KINEMATICS: 'Kinematics',
  KNC: 'K&C',
  MODEL_REQUEST: 'Model Request',
  QUASI_STATIC_LAP: 'QS-Lap',
  SETUP: 'Setup',
  STEADY_STATE_LATERAL: 'Lateral',
  STEADY_STATE_STRAIGHT_LINE: 'Straight Line',
};

/**
 * Only the table's own keys count: a plain lookup would also find inherited ones such as
 * "toString".
 */
export const simTypeString = (type: EnumSimResultSimType): string =>
  Object.hasOwn(simTypeLabels, type) ? simTypeLabels[type] : assertUnreachable(type as never);

type Named = { name?: string | null } | null;

type Driver = { _id?: string; acronym?: string | null; name?: string | null };

/** A driver as lists and tabs call them: not everybody has an acronym. */
export const driverName = (driver: Driver | null | undefined): string => driver?.acronym || driver?.name || '';

type NamedRun = {
  info?: string | null;
  NRun?: number | null;
  /**
   * The long run name prefers this to NRun, while the name of the assembly uses this one alone.
   */
  NRunTiming?: number | null;
  contestant?: { startNumber?: string | number | null } | null;
  session?: {
    shortName?: string | null;
    event?: { name?: string | null; season?: { raceSeries?: Named } | null } | null;
  } | null;
};

/**
 * Only null and undefined are replaced by the words; an empty name stays empty between its dashes.
 */
const placeOf = ({ contestant, session }: NamedRun) =>
  [
    session?.event?.season?.raceSeries?.name ?? 'Unknown RaceSeries',
    session?.event?.name ?? 'Unknown Event',
    session?.shortName ?? 'Unknown Session',
    `#${contestant?.startNumber ?? 'Unknown Contestant'}`,
  ].join(' - ');

/** Series - event - session - #car Run number info */
export const returnRunNameFromRunSheet = (run: NamedRun): string =>
  `${placeOf(run)} Run ${run.NRunTiming ?? run.NRun ?? 'Unknown Run'} ${run.info ?? ''}`.replace('  ', ' ');

/** The same, as the car that was built for the run is called: "R3". */
export const assemblyNameOfRun = (run: NamedRun): string =>
  `${placeOf(run)} R${run.NRunTiming ?? ''} ${run.info ?? ''}`.replace('  ', ' ');

type ListedRun = Pick<NamedRun, 'contestant' | 'NRun' | 'NRunTiming'> & {
  session?: { _id?: string | null; shortName?: string | null } | null;
};

/** #car - session Run number (number in the event). Beside other runs the sessions have the given names, by their ids. */
export function runSheetName(
  { contestant, NRun, NRunTiming, session }: ListedRun,
  sessionNames?: ReadonlyMap<string, string>,
) {
  const name = sessionNames?.get(session?._id ?? '') ?? session?.shortName ?? '';
  return `#${contestant?.startNumber ?? ''} - ${name} Run ${NRunTiming ?? ''} (${NRun ?? ''})`;
}

type NamedSimResult = {
  name?: string | null;
  simType: EnumSimResultSimType;
  updatedAt?: Instant;
  simulationDriveFile?: Named;
};

export function returnSimNameFromSimResult({ name, simType, simulationDriveFile, updatedAt }: NamedSimResult): string {
  if (name) return name;
  // Cuts a time such as 2024-06-15T11:00:00.000 after the minutes, which gives "2024-06-15 11:00".
  const time = convertUtcToLocalTime(updatedAt).slice(0, 16).replace('T', ' ');
  const driveFile = simulationDriveFile?.name ? ` | ${simulationDriveFile.name}` : '';
  return `${simTypeString(simType)} @ ${time}${driveFile}`;
}
