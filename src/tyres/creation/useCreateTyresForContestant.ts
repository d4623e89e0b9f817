import { useCallback } from 'react';
import { CreateTyresForContestantDocument } from '../../api/generated/operations/CreateTyresForContestant.ts';
import type { CreateTyresForContestantMutationVariables } from '../../api/generated/types.ts';
import { sendChange } from '../../api/sendChange.ts';
import { invalidateTyreQueries } from '../invalidateTyreQueries.ts';

interface Receiver {
  contestantID: string;
  /** Without an event the tyres join only the season pool of the contestant. */
  eventID?: string | null;
}

/** What is to be created: loose tyres, sets with their four tyres, or both. */
export type TyreCreateRecords = Pick<CreateTyresForContestantMutationVariables, 'tyres' | 'sets'>;

/**
 * Creates tyres and sets for a contestant. Failures are the caller's to report:
 * `useWrite({ useMutation: inSteps(createTyresForContestant), failed: ... })`.
 */
export function useCreateTyresForContestant({ contestantID, eventID }: Receiver) {
  const createTyresForContestant = useCallback(
    async (records: TyreCreateRecords) => {
      const variables = { contestantID, eventID: eventID || null, ...records };
      const { createTyresForContestant } = await sendChange(CreateTyresForContestantDocument, variables);
      await invalidateTyreQueries();
      return createTyresForContestant;
    },
    [contestantID, eventID],
  );
  return { createTyresForContestant };
}
