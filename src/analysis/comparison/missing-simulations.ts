import { fetcher } from '../../api/fetcher.ts';
import type { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';
import { GetResultsOfSetupDocument } from '../../api/generated/operations/GetResultsOfSetup.ts';
import type { OverviewRunSheet } from '../data/overview-data.ts';

type SimulatedRun = {
  setup?: Pick<NonNullable<OverviewRunSheet['setup']>, 'updatedAt'> | null;
  simResults?:
    | readonly (Pick<
        NonNullable<NonNullable<OverviewRunSheet['simResults']>[number]>,
        'createdAt' | 'simType' | 'status' | 'updatedAt'
      > | null)[]
    | null;
};

const without: (string | null | undefined)[] = ['DRAFT', 'FAILED'];

/**
 * Whether the server has a result for the car as it is now. A setup also changes when it is locked or commented on, which
 * only the server tells from a change of the car.
 */
export async function isSimulated(carSetupID: string, simType: EnumSimResultSimType): Promise<boolean> {
  const { simResults } = await fetcher(GetResultsOfSetupDocument, { carSetupID, simType })();
  return !!simResults?.items?.some((one) => one?.isCarSetupChanged === false && !without.includes(one.status));
}

/** Whether the setup as it is now has no result of this type, and none on its way. */
export function lacksSimulation({ setup, simResults }: SimulatedRun, type: EnumSimResultSimType): boolean {
  const changed = Date.parse(setup?.updatedAt ?? '') || 0;
  return !simResults?.some((result) => {
    if (result?.simType !== type || without.includes(result.status)) return false;
    const requested = result.createdAt ?? result.updatedAt;
    return !requested || Date.parse(requested) >= changed;
  });
}
