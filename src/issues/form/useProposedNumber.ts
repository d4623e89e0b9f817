import { useGenerateIssueNumberQuery } from '../../api/generated/operations/GenerateIssueNumber.ts';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { numberVariables } from '../numberVariables.ts';

/** The number that the server proposes for the race series and season in the form. */
export function useProposedNumber(): string | undefined {
  const { value: raceSeriesID } = useStatefulField('raceSeriesID');
  const { value: seasonID } = useStatefulField('seasonID');
  const { data } = useGenerateIssueNumberQuery(numberVariables({ raceSeriesID, seasonID }));
  return data?.generateIssueNumber?.number ?? undefined;
}
