import { fetcher } from '../api/fetcher.ts';
import { GenerateIssueNumberDocument } from '../api/generated/operations/GenerateIssueNumber.ts';
import type { IssueValues } from './issue.ts';
import { numberVariables } from './numberVariables.ts';

/** What was entered, else a fresh one: somebody else may have taken the number that shows. Only the server forms them. */
export async function numberOf(values: IssueValues): Promise<string | null | undefined> {
  if (values.number) return values.number;
  return (await fetcher(GenerateIssueNumberDocument, numberVariables(values))()).generateIssueNumber?.number;
}
