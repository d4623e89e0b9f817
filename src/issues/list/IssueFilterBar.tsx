/*
 * Draws the filter controls above the issue list and keeps no choice of its own. Each control
 * reads its value from the store's combinedFilter and writes through one of the store's setters.
 * The offers come from several queries and depend on each other in part: chosen series narrow the
 * seasons, and chosen seasons narrow the events. The choice of parts has a component of its own,
 * which gets the same infos.
 */
import { useMemo } from 'react';
import { useGetFilterInfosForIssueManagerPageQuery } from '../../api/generated/operations/GetFilterInfosForIssueManagerPage.ts';
import { useGetPersonListForIssueManagerFilterQuery } from '../../api/generated/operations/GetPersonListForIssueManagerFilter.ts';
import { useGetTeamListForIssueManagerFilterQuery } from '../../api/generated/operations/GetTeamListForIssueManagerFilter.ts';
import type { GetFilterInfosForIssueManagerPageQuery } from '../../api/generated/types.ts';
import { TreeView } from '../../ui/form/TreeView.tsx';
import type { TreeViewItemData } from '../../ui/form/treeViewSelection.ts';
import { Input } from '../../ui/Input.tsx';
import { Labelled } from '../../ui/Labelled.tsx';
import { prioritiesToNumbers, priotityToText } from '../issue-priorities.ts';
import { useIssueStatuses } from '../useIssueStatuses.ts';
import { eventTree, named, seasonTree, tagOffer } from './filter-offers.ts';
import { IssuePartsFilter } from './IssuePartsFilter.tsx';
import type { IssueFilterKey } from './issue-filter.ts';
import type { useIssueFilterStore } from './stores.ts';

/**
 * The keys of priotityToText decide which levels are offered and in what order, while the visible
 * label comes from prioritiesToNumbers. The filter itself holds the key.
 */
const levels = (Object.keys(priotityToText) as (keyof typeof prioritiesToNumbers)[]).map((value) => ({
  value,
  label: prioritiesToNumbers[value],
}));

/**
 * One shared object, because a new {} as the default would differ on each render and make the memo
 * below useless while the infos load. The cast works as long as readers of the infos reach its
 * lists with ?. as the offers do.
 */
const noInfos = {} as GetFilterInfosForIssueManagerPageQuery;

type IssueFilterStore = ReturnType<typeof useIssueFilterStore>;

/** Narrows the list by all that is not in its columns. */
export function IssueFilterBar({ store }: { store: IssueFilterStore }) {
  const { combinedFilter, setDropdownFilter, setCreatedAfter, setCreatedBefore } = store;
  const chosen = combinedFilter?.dropdownFilters;
  const { data: infos = noInfos } = useGetFilterInfosForIssueManagerPageQuery(undefined, {
    meta: { isNotStored: true },
  });
  const { data: persons } = useGetPersonListForIssueManagerFilterQuery();
  const { data: teams } = useGetTeamListForIssueManagerFilterQuery();
  const { statuses } = useIssueStatuses();
  // Only the infos and the two selections that narrow a tree rebuild the offers; choosing a tag or
  // a person does not. Events are narrowed by seasons alone, so a chosen series without a chosen
  // season still leaves the events of all series on offer.
  const offers = useMemo(
    () => ({
      raceSeriesID: named(infos.raceSeriesAll?.items),
      seasonID: seasonTree(infos, chosen?.raceSeriesID),
      eventID: eventTree(infos, chosen?.seasonID),
      createdByID: named(infos.people?.items),
      tagIDs: tagOffer(infos),
    }),
    [infos, chosen?.raceSeriesID, chosen?.seasonID],
  );
  // The key ties a control to one entry of the dropdown filters, for reading and for writing. An
  // entry that is not set yet shows as an empty selection.
  const select = (key: IssueFilterKey, label: string, data: readonly TreeViewItemData[], labelAsPath = false) => (
    <Labelled label={label}>
      <TreeView
        condensed
        dropDownFitContent
        overflowSelection
        label={label}
        labelAsPath={labelAsPath}
        data={data}
        value={chosen?.[key] ?? []}
        onChange={(next) => setDropdownFilter(key, next)}
      />
    </Labelled>
  );
  // The first 16 characters run from the year to the minutes, a form that a datetime-local input
  // accepts; seconds and a zone after them are cut off. Clearing the input passes an empty string
  // to the setter.
  const time = (label: string, value: string | undefined, change: (text: string) => void) => (
    <Labelled label={label}>
      <Input
        type="datetime-local"
        inputSize="condensed"
        value={value?.slice(0, 16) ?? ''}
        onChange={({ target }) => change(target.value)}
      />
    </Labelled>
  );
  return (
    <fieldset
      aria-label="Filters"
      className="grid grid-cols-[repeat(auto-fill,minmax(9.5rem,1fr))] [--field-ground:var(--color-control)] items-start gap-x-2 gap-y-1"
    >
      {select('priority', 'CAT', levels, true)}
      {select('userEnumIssueStatusID', 'Status', named(statuses), true)}
      {select('raceSeriesID', 'RaceSeries / Project', offers.raceSeriesID, true)}
      {select('seasonID', 'Season', offers.seasonID, true)}
      {select('eventID', 'Event', offers.eventID, true)}
      {select('createdByID', 'Created By', offers.createdByID)}
      <IssuePartsFilter
        infos={infos}
        parts={chosen?.partID ?? []}
        setParts={(parts) => setDropdownFilter('partID', parts)}
      />
      {select('tagIDs', 'Tags', offers.tagIDs)}
      {select('teamIDs', 'Customers', named(teams?.teams?.items))}
      {select('assigneeIDs', 'Responsible', named(persons?.people?.items))}
      {time('Created After', combinedFilter?.createdAfter, setCreatedAfter)}
      {time('Created Before', combinedFilter?.createdBefore, setCreatedBefore)}
    </fieldset>
  );
}
