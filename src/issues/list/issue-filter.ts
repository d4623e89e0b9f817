import type { EnumIssuePriority } from '../../api/generated/enumerations/EnumIssuePriority.ts';
import type { FilterFindManyIssueQueryInput } from '../../api/generated/types.ts';
import { convertLocalTimeToUtc } from '../../domain/zones.ts';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';
import { convertGridFiltersToOperatorsArray, type GridFilterModel } from '../../ui/grid/grid-filters.ts';
import { prioritiesToNumbers } from '../issue-priorities.ts';

/** What the selects above the list narrow it by: fields of an issue. */
export type IssueFilterKey =
  | 'priority'
  | 'userEnumIssueStatusID'
  | 'raceSeriesID'
  | 'seasonID'
  | 'eventID'
  | 'createdByID'
  | 'partID'
  | 'tagIDs'
  | 'teamIDs'
  | 'assigneeIDs';

export interface CombinedIssueFilter {
  agGridFilters?: GridFilterModel;
  dropdownFilters?: Partial<Record<IssueFilterKey, SelectedEntry[]>>;
  /** Local times without a zone, as their fields hold them. */
  createdAfter?: string;
  createdBefore?: string;
}

/** Older issues carry the names that came before the levels, and are meant as well. */
const sameLevel = (value: string) =>
  Object.keys(prioritiesToNumbers).filter(
    (priority) =>
      prioritiesToNumbers[priority as EnumIssuePriority] === prioritiesToNumbers[value as EnumIssuePriority],
  );

/** The server may stand in another time zone. */
function bound(operator: 'gte' | 'lte', time?: string) {
  const createdAt = convertLocalTimeToUtc(time);
  return createdAt ? [{ _operators: { createdAt: { [operator]: createdAt } } }] : [];
}

/** The filter as the server takes it. */
export function issueFilter(combined?: CombinedIssueFilter): FilterFindManyIssueQueryInput {
  if (!combined) return {};
  const { agGridFilters, dropdownFilters = {}, createdAfter, createdBefore } = combined;
  const _operators: Record<string, { in: string[] }> = {};
  const choices: object[] = [];
  for (const [key, chosen] of Object.entries(dropdownFilters)) {
    const values = (chosen ?? []).map(({ value }) => value);
    // An emptied select narrows nothing.
    if (!values.length) continue;
    if (key === 'tagIDs' || key === 'assigneeIDs') _operators[key] = { in: values };
    else {
      const meant = key === 'priority' ? values.flatMap(sameLevel) : values;
      choices.push({ OR: meant.map((value) => ({ [key]: value })) });
    }
  }
  return {
    _operators,
    AND: [
      ...convertGridFiltersToOperatorsArray(agGridFilters),
      ...choices,
      ...bound('gte', createdAfter),
      ...bound('lte', createdBefore),
    ],
  } as FilterFindManyIssueQueryInput;
}
