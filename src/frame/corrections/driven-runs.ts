import { groupBy } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { GetMileageSummaryDataDocument } from '../../api/generated/operations/GetMileageSummaryData.ts';
import { GetRunSheetsForEventTyreMileageContextDocument } from '../../api/generated/operations/GetRunSheetsForEventTyreMileageContext.ts';
import { present } from '../../domain/guards.ts';
import type { Move } from './move.ts';

/** A run that has driven already, and what would become of that. */
export interface Correction {
  runSheetID: string;
  /** "FP2 run 3" */
  run: string;
  /** Metres. */
  mileage: number;
  text: string;
  /** The run after it, with the setup in which a later change belongs. */
  next?: { run: string; setupID: string };
}

interface Run {
  _id: string;
  mileage: number | null;
  NRun: number | null;
  NRunTiming?: number | null;
  setupID?: string | null;
}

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
  const touched = present(runSheets?.items).filter(({ mileage }) => isForwarded || mileage);
  const bySession = Object.values(groupBy(touched, ({ session, contestant }) => `${session?._id} ${contestant?._id}`));
  const found = await Promise.all(
    bySession.map(async (runs) => {
      const [{ session, contestant }] = runs;
      const all: Run[] = session && contestant ? await runsOf(contestant._id, session._id) : runs;
      const nameOf = ({ NRunTiming, NRun }: Run) =>
        `${session?.shortName ?? session?.name ?? ''} run ${NRunTiming ?? NRun ?? ''}`.trim();
      return all.flatMap((run, place): Correction[] => {
        const isAfter = ({ runSheetIDs }: Move) => all.slice(0, place).some(({ _id }) => runSheetIDs.includes(_id));
        const text =
          moves.find(({ runSheetIDs }) => runSheetIDs.includes(run._id))?.text ??
          (run.setupID ? moves.find(isAfter)?.later : undefined);
        if (!text || !run.mileage) return [];
        const next = all.at(place + 1);
        return [
          {
            ...{ runSheetID: run._id, run: nameOf(run), mileage: run.mileage, text },
            next: next?.setupID ? { run: nameOf(next), setupID: next.setupID } : undefined,
          },
        ];
      });
    }),
  );
  return found.flat();
}
