import { groupBy } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { GetChassisAssembliesForPartTrackingSourceRecordsPageDocument } from '../../api/generated/operations/GetChassisAssembliesForPartTrackingSourceRecordsPage.ts';
import { GetMileageSummaryDataDocument } from '../../api/generated/operations/GetMileageSummaryData.ts';
import { GetRunSheetByIdDocument } from '../../api/generated/operations/GetRunSheetById.ts';
import { GetRunSheetsForEventTyreMileageContextDocument } from '../../api/generated/operations/GetRunSheetsForEventTyreMileageContext.ts';
import { lapsOfDistance, type RecordedRun } from '../../domain/driven-laps.ts';
import { present } from '../../domain/guards.ts';
import type { Move } from './move.ts';

/** A run that has driven already, and what would become of that. */
export interface Correction {
  runSheetID: string;
  /** "FP2 run 3" */
  run: string;
  /** Metres; 0 while nobody knows how long the laps are. */
  mileage: number;
  text: string;
  /** The run after it, with the setup in which a later change belongs. */
  next?: { run: string; setupID: string };
}

interface Numbers {
  NRun: number | null;
  NRunTiming?: number | null;
}

interface Run extends Numbers, RecordedRun {
  _id: string;
  mileage: number | null;
  setupID?: string | null;
}

/** Nobody may know how long the laps are. */
const hasDriven = (run: Run) => !!run.mileage || lapsOfDistance(run).length > 0;

type Session = { shortName: string | null; name: string | null } | null;

const nameOf = ({ NRunTiming, NRun }: Numbers, session: Session) =>
  `${session?.shortName ?? session?.name ?? ''} run ${NRunTiming ?? NRun ?? ''}`.trim();

/** All runs of a car in a session, in their order. */
async function runsOf(contestantID: string, sessionID: string): Promise<Run[]> {
  const variables = { contestantID, sessionIDs: [sessionID] };
  const { runSheets } = await fetcher(GetRunSheetsForEventTyreMileageContextDocument, variables)();
  return present(runSheets?.items);
}

export async function correctionsIn(moves: readonly Move[]): Promise<Correction[]> {
  const ids = [...new Set(moves.flatMap(({ runSheetIDs }) => runSheetIDs))];
  if (!ids.length) return [];
  const { runSheets } = await fetcher(GetMileageSummaryDataDocument, { runSheetIDs: ids })();
  const isForwarded = moves.some(({ later }) => later);
  const touched = present(runSheets?.items).filter((run) => isForwarded || hasDriven(run));
  const bySession = Object.values(groupBy(touched, ({ session, contestant }) => `${session?._id} ${contestant?._id}`));
  const found = await Promise.all(
    bySession.map(async (runs) => {
      const [{ session, contestant }] = runs;
      const all: Run[] = session && contestant ? await runsOf(contestant._id, session._id) : runs;
      return all.flatMap((run, place): Correction[] => {
        const isAfter = ({ runSheetIDs }: Move) => all.slice(0, place).some(({ _id }) => runSheetIDs.includes(_id));
        const text =
          moves.find(({ runSheetIDs }) => runSheetIDs.includes(run._id))?.text ??
          (run.setupID ? moves.find(isAfter)?.later : undefined);
        if (!text || !hasDriven(run)) return [];
        const next = all.at(place + 1);
        return [
          {
            runSheetID: run._id,
            run: nameOf(run, session),
            mileage: run.mileage ?? 0,
            text,
            next: next?.setupID ? { run: nameOf(next, session), setupID: next.setupID } : undefined,
          },
        ];
      });
    }),
  );
  return found.flat();
}

/** What takes longer to find out, for the person who is asked. */
export async function detailed(corrections: readonly Correction[]): Promise<Correction[]> {
  const runs = await Promise.all(corrections.map(({ runSheetID }) => readRun(runSheetID)));
  const distances = await distancesOfParts(present(runs.map((run) => run?.chassisAssemblyID)));
  // After the last run of a session, the car is worked on for the next session.
  const next = corrections.at(-1)?.next ?? (await setupAfter(runs.at(-1)?.nextRunSheetID));
  return corrections.map((correction, place) => ({
    ...correction,
    mileage: distances.get(runs[place]?.chassisAssemblyID) ?? correction.mileage,
    next: place === corrections.length - 1 ? next : correction.next,
  }));
}

const readRun = async (id: string) => (await fetcher(GetRunSheetByIdDocument, { id })()).runSheet;

async function setupAfter(id: string | null | undefined): Promise<Correction['next']> {
  const next = id ? await readRun(id) : undefined;
  return next?.setupID ? { run: nameOf(next, next.session), setupID: next.setupID } : undefined;
}

/** Parts go by what was typed for their car, where that is another distance than the laps tell. */
async function distancesOfParts(chassisAssemblyIDs: string[]) {
  const variables = { chassisAssemblyIDs };
  const { assemblies } = await fetcher(GetChassisAssembliesForPartTrackingSourceRecordsPageDocument, variables)();
  const distances = new Map<string | null | undefined, number | null | undefined>();
  for (const car of present(assemblies?.items)) {
    if (!('trackingSourceRecords' in car)) continue;
    const record = present(car.trackingSourceRecords).find(
      ({ trackingSource }) => trackingSource?.name === 'RunDistance',
    );
    distances.set(car._id, record?.value);
  }
  return distances;
}
