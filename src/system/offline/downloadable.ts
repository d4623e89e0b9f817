/*
 * Turns the server's answer, where lists, entries and names may be null, into plain nested series,
 * and these into the tree to choose from. The nulls are dealt with in one place, so that the tree
 * and the search for a session can do without checks. Ids pass through unchanged, which lets a
 * ticked leaf be found again by `placeOf`.
 */
import type { GetDownloadableSessionsQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import type { TreeViewItemData } from '../../ui/form/treeViewSelection.ts';

interface Named {
  _id: string;
  name: string;
}
interface Event extends Named {
  sessions: Named[];
}
interface Season extends Named {
  events: Event[];
}
export interface Series extends Named {
  seasons: Season[];
}

type Given = { _id: string; name: string | null } | null;
/**
 * A missing list becomes an empty one, null entries are dropped and a null name becomes empty
 * text. `make` adds what the level below needs.
 */
const each = <One extends Given, Made>(
  list: readonly One[] | null | undefined,
  make: (one: NonNullable<One>) => Made,
) => (list ?? []).filter(notNullish).map((one) => ({ _id: one._id, name: one.name ?? '', ...make(one) }));

/** All race series with their seasons, events and sessions. */
export const seriesIn = ({ raceSeriesAll }: GetDownloadableSessionsQuery): Series[] =>
  each(raceSeriesAll?.items, ({ seasons }) => ({
    seasons: each(seasons, ({ events }) => ({
      events: each(events, ({ sessions }) => ({ sessions: each(sessions, () => ({})) })),
    })),
  }));

/**
 * Gives a list of one or none, which `flatMap` dissolves. Emptiness thus climbs: a season whose
 * events all lack sessions has no children itself and goes, too.
 */
const branch = ({ _id: value, name: label }: Named, children: TreeViewItemData[]) =>
  children.length ? [{ value, label, children }] : [];

/** The sessions to choose from. Branches without any are left out. */
export const sessionTree = (series: readonly Series[]): TreeViewItemData[] =>
  series.flatMap((one) =>
    branch(
      one,
      one.seasons.flatMap((season) =>
        branch(
          season,
          season.events.flatMap((event) =>
            branch(
              event,
              event.sessions.map(({ _id: value, name: label }) => ({ value, label })),
            ),
          ),
        ),
      ),
    ),
  );

/** Where a session belongs. */
export function placeOf(series: readonly Series[], sessionID: string) {
  // The first match wins; an unknown id gives undefined.
  for (const one of series)
    for (const season of one.seasons)
      for (const event of season.events) {
        const session = event.sessions.find(({ _id }) => _id === sessionID);
        if (session) return { series: one, season, event, session };
      }
}
