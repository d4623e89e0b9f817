import type { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';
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

const without: (string | null)[] = ['DRAFT', 'FAILED'];

/** Whether the setup as it is now has no result of this type, and none on its way. */
export function lacksSimulation({ setup, simResults }: SimulatedRun, type: EnumSimResultSimType): boolean {
  const changed = Date.parse(setup?.updatedAt ?? '') || 0;
  return !simResults?.some((result) => {
    if (result?.simType !== type || without.includes(result.status)) return false;
    const requested = result.createdAt ?? result.updatedAt;
    return !requested || Date.parse(requested) >= changed;
  });
}
