import type { GetRunSheetInfosBySessionIDsQuery } from '../../api/generated/types.ts';
import { type Corner, corners } from '../../domain/corners.ts';
import { notNullish } from '../../domain/guards.ts';
import { getTyreSetMileage } from '../../domain/run-plan.ts';

type RunSheets = NonNullable<NonNullable<GetRunSheetInfosBySessionIDsQuery['runSheets']>['items']>;
type TyreSet = { readonly [Name in `tyre${Corner}`]?: { readonly _id: string } | null };

/** m, by the id of the session or of the event */
type RunMileages = ReadonlyMap<string, number>;

const none: RunMileages = new Map();

/** Of several tyres the largest value counts, as for a set. */
function largestMileages(ofTyres: readonly RunMileages[]): RunMileages {
  const ids = new Set(ofTyres.flatMap((mileages) => [...mileages.keys()]));
  return new Map([...ids].map((id) => [id, getTyreSetMileage(ofTyres.map((mileages) => mileages.get(id)))]));
}

/** How far tyres and sets have run in each session and at each event. Their initial mileage doesn't count. */
export function buildTyreRunMileages(runSheets: RunSheets) {
  const perSession = new Map<string, Map<string, number>>();
  const perEvent = new Map<string, Map<string, number>>();
  const add = (mileages: typeof perSession, tyreID: string, id: string | undefined, mileage: number) => {
    if (!id) return;
    const ofTyre = mileages.get(tyreID) ?? new Map<string, number>();
    mileages.set(tyreID, ofTyre.set(id, (ofTyre.get(id) ?? 0) + mileage));
  };
  for (const run of runSheets.filter(notNullish))
    for (const corner of corners) {
      const tyreID = run[`tyre${corner}`]?.tyreID;
      if (!tyreID) continue;
      add(perSession, tyreID, run.session?._id, run.mileage ?? 0);
      add(perEvent, tyreID, run.session?.event?._id, run.mileage ?? 0);
    }

  const ofTyre = (mileages: typeof perSession) => (tyreID?: string | null) => mileages.get(tyreID ?? '') ?? none;
  const ofSet = (mileages: typeof perSession) => (set: TyreSet) =>
    largestMileages(corners.map((corner) => ofTyre(mileages)(set[`tyre${corner}`]?._id)));
  return {
    tyrePerSession: ofTyre(perSession),
    tyrePerEvent: ofTyre(perEvent),
    setPerSession: ofSet(perSession),
    setPerEvent: ofSet(perEvent),
  };
}
