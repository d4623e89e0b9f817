/*
 * Draws the path from the event manager's home down to the series, season and event that are
 * given. Each level that is missing is left out, and each that has a target is a link.
 */
import type { ReactNode } from 'react';
import { Link } from 'react-router';
import { eventsPaths, raceSeriesPaths, seasonPaths, seasonsPaths } from '../frame/base/paths.ts';
import { ChevronRight, House } from '../ui/icons.ts';

type Named = { _id: string; name?: string | null } | null;

type BreadCrumbsProps = { raceSeries?: Named; season?: Named; event?: Named };

const look = 'inline-flex items-center gap-1 rounded-sm px-1 text-muted hover:text-accent hover:underline';

/** Where one is in the event manager, and the way back up. */
export function BreadCrumbs({ raceSeries, season, event }: BreadCrumbsProps) {
  const raceSeriesId = raceSeries?._id;
  // The path to a season needs the id of its series as well. Without a series it stays empty, and
  // the season appears as plain text.
  const seasonPath = raceSeriesId && season && seasonPaths.getIndexPath({ raceSeriesId, seasonId: season._id });
  return (
    <nav aria-label="Event manager" className="flex min-h-6 flex-wrap items-center gap-0.5 text-xs">
      <Link to={raceSeriesPaths.getIndexPath()} className={look}>
        <House size={14} aria-hidden />
        Event Manager Home
      </Link>
      {raceSeries && <Crumb to={seasonsPaths.getIndexPath({ raceSeriesId: raceSeries._id })}>{raceSeries.name}</Crumb>}
      {season && <Crumb to={seasonPath}>{season.name}</Crumb>}
      {event && <Crumb to={eventsPaths.getIdPath({ id: event._id })}>{event.name}</Crumb>}
    </nav>
  );
}

/**
 * One step of the path with its separator. Without a target the name still shows, but can't be
 * clicked.
 */
const Crumb = ({ to, children }: { to?: string | null; children: ReactNode }) => (
  <>
    <ChevronRight size={12} className="text-muted" aria-hidden />
    {to ? (
      <Link to={to} className={look}>
        {children}
      </Link>
    ) : (
      <span className="px-1 text-muted">{children}</span>
    )}
  </>
);
