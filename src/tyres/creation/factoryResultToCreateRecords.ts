import type { CreateTyreRecordInput } from '../../api/generated/types.ts';
import type { TyreBatchResult } from './generateTyres.ts';
import type { TyreCreateRecords } from './useCreateTyresForContestant.ts';

interface Wishes {
  /** Are the four tyres of a set number to become a set? */
  withSets: boolean;
  /** What all these tyres have in common. */
  defaults: Omit<CreateTyreRecordInput, 'name' | 'axle'>;
}

/** What the server is to create for the tyres that were named. */
export function factoryResultToCreateRecords(
  { singleTyres, tyreSets }: TyreBatchResult,
  { withSets, defaults }: Wishes,
): TyreCreateRecords {
  const record = (tyre: TyreBatchResult['singleTyres'][number]) => ({ ...tyre, ...defaults });
  if (singleTyres.length) return { tyres: singleTyres.map(record) };
  if (!withSets)
    return {
      tyres: tyreSets.flatMap(({ tyreFL, tyreFR, tyreRL, tyreRR }) => [tyreFL, tyreFR, tyreRL, tyreRR].map(record)),
    };
  return {
    sets: tyreSets.map(({ name, number, tyreFL, tyreFR, tyreRL, tyreRR }) => ({
      tyreSetName: name,
      tyreSetNumber: number,
      tyreFL: record(tyreFL),
      tyreFR: record(tyreFR),
      tyreRL: record(tyreRL),
      tyreRR: record(tyreRR),
    })),
  };
}
