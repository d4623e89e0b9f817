import { fetcher } from '../api/fetcher.ts';
import { GenerateIssueNumberDocument } from '../api/generated/operations/GenerateIssueNumber.ts';
import type { CreateOneIssueInput } from '../api/generated/types.ts';

type Place = Pick<CreateOneIssueInput, 'raceSeriesID' | 'seasonID'>;

export const numberVariables = ({ raceSeriesID, seasonID }: Place) => ({
  raceSeriesId: raceSeriesID || undefined,
  seasonId: seasonID || undefined,
});

/** Asked for when an issue is saved: somebody else may have taken the number that the form proposes. */
export async function nextIssueNumber(place: Place): Promise<string> {
  const { generateIssueNumber } = await fetcher(GenerateIssueNumberDocument, numberVariables(place))();
  if (!generateIssueNumber?.number) throw new Error('The server has given no number for the issue.');
  return generateIssueNumber.number;
}
