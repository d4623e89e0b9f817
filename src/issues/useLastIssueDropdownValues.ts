/*
 * Remembers a fixed set of an issue's fields through useLocalStorage, so that a later form can be
 * filled from them. The list of keys drives both the type and what is picked from the form.
 */
import { isNil, omitBy, pick } from 'es-toolkit';
import type { CreateOneIssueInput } from '../api/generated/types.ts';
import { useLocalStorage } from '../frame/base/storage.ts';

const kept = [
  'raceSeriesID',
  'seasonID',
  'eventID',
  'sessionID',
  'contestantIDs',
  'teamIDs',
  'assigneeIDs',
  'priority',
  'departmentID',
] as const;

type IssueValues = Pick<CreateOneIssueInput, (typeof kept)[number]>;

/** What was chosen for the last issue, which the next one may start with. */
export function useLastIssueDropdownValues() {
  const [lastValues, setLastValues] = useLocalStorage<IssueValues | undefined>(
    'issueManager.lastIssueDropdownValues',
    undefined,
  );
  return {
    lastValues,
    setLastValues,
    clearLastValues: () => setLastValues(undefined),
    // Replaces what was kept instead of merging. Null and undefined fields are left out, but empty
    // lists and empty texts stay: { seasonID: null, teamIDs: [] } is kept as { teamIDs: [] }.
    updateLastValuesFromForm: (values: IssueValues) => setLastValues(omitBy(pick(values, [...kept]), isNil)),
  };
}
