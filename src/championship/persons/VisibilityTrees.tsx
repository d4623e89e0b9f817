/*
 * Draws the trees in which a person's visible and editable records are ticked. Each component runs
 * one query, lets a function of `visibility-trees.ts` turn the answer into tree items through
 * `select`, and passes these to a `TreeFormRow` that is bound to a form field by its name.
 */
import { useGetChassisSpecsForPersonVisibleSpecificationTreeQuery } from '../../api/generated/operations/GetChassisSpecsForPersonVisibleSpecificationTree.ts';
import { useGetContestantsForPersonVisibleContestantTreeQuery } from '../../api/generated/operations/GetContestantsForPersonVisibleContestantTree.ts';
import { useGetRaceSeriesListWithSeasonsAndEventsQuery } from '../../api/generated/operations/GetRaceSeriesListWithSeasonsAndEvents.ts';
import { TreeFormRow } from '../../records/TreeFormRow.tsx';
import { contestantTree, specificationList, visibleEventTree } from './visibility-trees.ts';

export function VisibleEventsTree() {
  // The `select` function is defined at module level and keeps its identity, so the tree isn't
  // built anew on each render while the data is the same.
  const { data, isError } = useGetRaceSeriesListWithSeasonsAndEventsQuery(undefined, { select: visibleEventTree });
  return <TreeFormRow name="visibleEventIDs" label="Visible Event IDs" data={data} isError={isError} />;
}

export function ContestantVisibilityTrees() {
  // One query feeds both rows: the same contestants are offered for editing and for viewing, and
  // the field names keep the two selections apart.
  const { data, isError } = useGetContestantsForPersonVisibleContestantTreeQuery(undefined, { select: contestantTree });
  return (
    <>
      <TreeFormRow name="editableContestantIDs" label="Editable Contestant IDs" data={data} isError={isError} />
      <TreeFormRow name="visibleContestantIDs" label="Visible Contestant IDs" data={data} isError={isError} />
    </>
  );
}

export function VisibleSpecificationsTree() {
  const { data, isError } = useGetChassisSpecsForPersonVisibleSpecificationTreeQuery(undefined, {
    select: specificationList,
  });
  return <TreeFormRow name="specificationWhiteListIDs" label="Visible Specifications" data={data} isError={isError} />;
}
