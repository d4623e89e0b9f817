import type { CreateOneIssueInput } from '../api/generated/types.ts';

/** What the server proposes the number of a new issue for. */
export const numberVariables = ({
  raceSeriesID,
  seasonID,
}: Pick<CreateOneIssueInput, 'raceSeriesID' | 'seasonID'>) => ({
  raceSeriesId: raceSeriesID || undefined,
  seasonId: seasonID || undefined,
});
