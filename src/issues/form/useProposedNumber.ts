import { useGenerateIssueNumberQuery } from '../../api/generated/operations/GenerateIssueNumber.ts';
import { useLegacyField } from '../../ui/older-form/LegacyForm.tsx';
import { numberVariables } from '../numberVariables.ts';

/** The number that the server proposes for the race series and season in the form. */
export function useProposedNumber(): string | undefined {
  const { value: raceSeriesID } = useLegacyField('raceSeriesID');
  const { value: seasonID } = useLegacyField('seasonID');
  const { data } = useGenerateIssueNumberQuery(numberVariables({ raceSeriesID, seasonID }));
  return data?.generateIssueNumber?.number ?? undefined;
}
