/*
 * Turns query answers into the nested items of the visibility trees. Events arrive already nested,
 * so `each` and `branch` just follow their shape; contestants arrive as a flat list and are
 * grouped by race series and season on the way. Specifications stay a flat list, sorted by label.
 * Records that are null are left out, and missing names become empty labels.
 */
import type {
  GetChassisSpecsForPersonVisibleSpecificationTreeQuery,
  GetContestantsForPersonVisibleContestantTreeQuery,
  GetRaceSeriesListWithSeasonsAndEventsQuery,
} from '../../api/generated/types.ts';
import { sortByLabel } from '../../domain/sorting.ts';
import { nameWithVersion } from '../../domain/version-text.ts';
import type { TreeViewItemData } from '../../ui/form/treeViewSelection.ts';

type Named = { _id: string; name?: string | null };
type List<T> = readonly (T | null)[] | null | undefined;

/**
 * Draws the items that are there. A null list gives no items, and a null item vanishes because
 * flatMap flattens its empty array.
 */
const each = <T>(list: List<T>, draw: (item: T) => TreeViewItemData) =>
  (list ?? []).flatMap((item) => (item ? [draw(item)] : []));

/**
 * A parent with its children. Without a record it still stands, with empty label and value, so
 * that what lies below it remains reachable.
 */
const branch = (record: Named | null | undefined, children: TreeViewItemData[]): TreeViewItemData => ({
  label: record?.name ?? '',
  value: record?._id ?? '',
  children,
});

/** Race series, their seasons, and the events of these. A season without events stays a branch: its id is no event's. */
export const visibleEventTree = ({ raceSeriesAll }: GetRaceSeriesListWithSeasonsAndEventsQuery) =>
  each(raceSeriesAll?.items, (series) =>
    branch(
      series,
      each(series.seasons, (season) =>
        branch(
          season,
          each(season.events, ({ _id, name }) => ({ label: name ?? '', value: _id })),
        ),
      ),
    ),
  );

/** Race series, their seasons, and the start numbers in these. */
export function contestantTree({ contestants }: GetContestantsForPersonVisibleContestantTreeQuery) {
  const tree: TreeViewItemData[] = [];
  // The child list of each branch made so far, by its path. It holds the same arrays that hang in
  // the tree, so a push into one shows up there.
  const below = new Map<string, TreeViewItemData[]>();
  // Finds the child list of a branch, or makes the branch in `place` on first sight. Branches
  // therefore keep the order in which their first contestants come.
  const childrenOf = (record: Named | null | undefined, path: string, place: TreeViewItemData[]) => {
    let children = below.get(path);
    if (!children) {
      children = [];
      below.set(path, children);
      place.push(branch(record, children));
    }
    return children;
  };
  for (const contestant of contestants?.items ?? []) {
    if (!contestant) continue;
    const { _id, startNumber, season } = contestant;
    // With race series GT and season GT-2027 the paths are "GT" and "GT/GT-2027". A second
    // contestant of that season finds both and adds just its own leaf.
    const path = season?.raceSeries?._id ?? '';
    const seasons = childrenOf(season?.raceSeries, path, tree);
    // The series is part of the season's path, so contestants without a season get the path "/",
    // which differs from the "" of their series branch.
    childrenOf(season, `${path}/${season?._id ?? ''}`, seasons).push({ label: startNumber ?? '', value: _id });
  }
  return tree;
}

/** The chassis specifications by name. */
export const specificationList = ({ specifications }: GetChassisSpecsForPersonVisibleSpecificationTreeQuery) =>
  (specifications?.items ?? [])
    .flatMap((specification) => {
      // The `in` check narrows the type to the specifications that carry an id, without which an
      // item could not be selected.
      if (!specification || !('_id' in specification)) return [];
      return [{ label: nameWithVersion(specification), value: specification._id }];
    })
    .sort(sortByLabel);
