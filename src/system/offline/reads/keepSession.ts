import { limitAsync } from 'es-toolkit';
import { BestValuesDriverDocument } from '../../../api/generated/operations/BestValuesDriver.ts';
import { BestValuesSessionDocument } from '../../../api/generated/operations/BestValuesSession.ts';
import { GetRunsForSessionByDriverDocument } from '../../../api/generated/operations/GetRunsForSessionByDriver.ts';
import { GetSessionFuelDocument } from '../../../api/generated/operations/GetSessionFuel.ts';
import { readOf } from '../../../api/readForLater.ts';
import { notNullish } from '../../../domain/guards.ts';
import { type Keep, within } from '../Keeper.ts';
import type { ChassisOf } from './keepChassis.ts';
import { keepRun } from './keepRun.ts';

/** A browser opens six connections to a server, and the page needs some for itself. */
const AT_ONCE = 3;

interface Around {
  contestants: readonly { _id: string; startNumber: string }[];
  /** The tyres that each of them has at the event. */
  tyres: ReadonlyMap<string, readonly string[]>;
  kpis: readonly string[][];
  chassisOf: ChassisOf;
  /** Hears which part of the session is there. */
  onProgress: (share: number) => void;
}

/** The run sheets of all contestants in a session. */
export async function keepSession(keep: Keep, sessionID: string, around: Around) {
  const { contestants, tyres, kpis, chassisOf, onProgress } = around;
  await keep('best values', readOf(BestValuesSessionDocument, { sessionID }));
  const runs: { id: string; name: string; tyreIDs: readonly string[] }[] = [];
  for (const { _id: contestantID, startNumber } of contestants) {
    // It stands before the chassis and the drivers.
    const car = `#${startNumber.split(' ')[0]}`;
    const of = { sessionID, contestantID };
    const answer = await keep(`runs of ${car}`, readOf(GetRunsForSessionByDriverDocument, of));
    const items = answer?.runSheets?.items?.filter(notNullish) ?? [];
    await keep(`best values of ${car}`, readOf(BestValuesDriverDocument, of));
    if (items.length) await keep(`fuel of ${car}`, readOf(GetSessionFuelDocument, of));
    const tyreIDs = tyres.get(contestantID) ?? [];
    for (const { _id: id, NRunTiming } of items) runs.push({ id, name: `${car}, run ${NRunTiming}`, tyreIDs });
  }
  const ids = new Set(runs.map(({ id }) => id));
  const isKept = (id: string) => ids.has(id);
  let done = 0;
  const keepOne = limitAsync(async ({ id, name, tyreIDs }: (typeof runs)[number]) => {
    await keepRun(within(name, keep), id, { kpis, tyreIDs, isKept, chassisOf });
    onProgress(++done / runs.length);
  }, AT_ONCE);
  await Promise.all(runs.map(keepOne));
}
