import { useGetChassisSpecsForPersonVisibleSpecificationTreeQuery } from '../../api/generated/operations/GetChassisSpecsForPersonVisibleSpecificationTree.ts';
import { useGetContestantsForPersonVisibleContestantTreeQuery } from '../../api/generated/operations/GetContestantsForPersonVisibleContestantTree.ts';
import { useGetRaceSeriesListWithSeasonsAndEventsQuery } from '../../api/generated/operations/GetRaceSeriesListWithSeasonsAndEvents.ts';
import type { TreeViewItemData } from '../../ui/form/treeViewSelection.ts';
import { TreeFormRow } from '../pattern/TreeFormRow.tsx';
import { contestantTree, eventTree, specificationList } from './visibility-trees.ts';

const none: TreeViewItemData[] = [];

export function VisibleEventsTree() {
  const { data = none } = useGetRaceSeriesListWithSeasonsAndEventsQuery(undefined, { select: eventTree });
  return <TreeFormRow name="visibleEventIDs" label="Visible Event IDs" data={data} />;
}

export function ContestantVisibilityTrees() {
  const { data = none } = useGetContestantsForPersonVisibleContestantTreeQuery(undefined, { select: contestantTree });
  return (
    <>
      <TreeFormRow name="editableContestantIDs" label="Editable Contestant IDs" data={data} />
      <TreeFormRow name="visibleContestantIDs" label="Visible Contestant IDs" data={data} />
    </>
  );
}

export function VisibleSpecificationsTree() {
  const { data = none } = useGetChassisSpecsForPersonVisibleSpecificationTreeQuery(undefined, {
    select: specificationList,
  });
  return <TreeFormRow name="specificationWhiteListIDs" label="Visible Specifications" data={data} />;
}
