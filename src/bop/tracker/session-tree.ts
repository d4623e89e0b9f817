/*
 * Turns the queried race series into a tree of series, seasons, events and sessions for the
 * session select. Below the series, each level is sorted by name or start time before it becomes
 * items.
 */
import type { GetRaceSeriesListWithSeasonsEventsAndSessionsQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { sortByEventStartTime, sortByName, sortBySessionStartTime } from '../../domain/sorting.ts';
import type { TreeViewItemData } from '../../ui/form/treeViewSelection.ts';

type Named = { _id: string; name: string | null };

/**
 * Leaves the children key out when there are none. The filter on events relies on that, since an
 * empty array would be truthy and keep them. Seasons and series aren't filtered and stay without
 * children.
 */
const item = ({ _id, name }: Named, children: TreeViewItemData[] = []): TreeViewItemData => ({
  value: _id,
  label: name ?? '',
  ...(children.length > 0 && { children }),
});

/** Race series down to their sessions. Events without sessions are left out. */
export const bopSessionTree = ({ raceSeriesAll }: GetRaceSeriesListWithSeasonsEventsAndSessionsQuery) =>
  present(raceSeriesAll?.items).map((series) => {
    const seasons = present(series.seasons).sort(sortByName);
    return item(
      series,
      seasons.map((season) => {
        const events = present(season.events).sort(sortByEventStartTime());
        return item(
          season,
          events
            .map((event) => {
              const sessions = present(event.sessions).sort(sortBySessionStartTime());
              return item(
                event,
                sessions.map((session) => item(session)),
              );
            })
            .filter(({ children }) => children),
        );
      }),
    );
  });
