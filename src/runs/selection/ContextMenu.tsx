/*
 * Draws a row of dependent boxes, from race series down to contestant, and keeps the caller's
 * selection filled. Seasons, events and sessions are queried from the top down, each with the
 * chosen ID above it or, for season and event, a fallback from the loaded list, so that a lower
 * list needn't wait for the selection to be updated. Changes leave through `updateSelection` on
 * two ways: a box sends its choice through the chain, and an effect adds levels that are still
 * missing. The selection belongs to the caller.
 */
import { isEmptyObject, pickBy } from 'es-toolkit';
import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import { type ChoiceChain, withCleared } from '../../domain/choice-chain.ts';
import { eventsPaths, raceSeriesPaths, seasonPaths, seasonsPaths } from '../../frame/base/paths.ts';
import { mayOpen } from '../../frame/mayOpen.ts';
import { PageLink } from '../../frame/PageLink.tsx';
import { defaultSelection, type Selection } from '../../frame/SelectionContext.tsx';
import { useClock } from '../../ui/domain/useClock.ts';
import { SelectBox, type SelectBoxOption } from '../../ui/SelectBox.tsx';
import { defaultSession, type Session, sessionOptions, sessionPhases } from './session-options.ts';
import {
  useContestantListInContextMenu,
  useEventListInContextMenu,
  useRaceSeriesList,
  useSeasonList,
  useSessionListInContextMenu,
  useShowAllContestants,
} from './useSelectionLists.ts';

/** Milliseconds between two looks at which session is running. */
const ROUND = 5_000;

/** A car may take part in the next event, too. */
const chain: ChoiceChain<Selection> = {
  nothing: defaultSelection,
  below: {
    raceSeriesID: ['seasonID'],
    seasonID: ['eventID', 'contestantID'],
    eventID: ['sessionID'],
    sessionID: ['runSheetID'],
    contestantID: ['runSheetID'],
  },
};

interface ContextMenuProps {
  selection: Selection;
  /**
   * Gets only the fields that change, so the caller has to merge them into the selection it holds.
   */
  updateSelection: (fields: Partial<Selection>) => void;
  /** Hides the sessions too. */
  hideEvents?: boolean;
  /**
   * Hiding concerns the drawing alone: the lists are still read, and missing choices of hidden
   * levels are still filled in.
   */
  hideSessions?: boolean;
  hideContestants?: boolean;
}

/**
 * Chooses race series, season, event, session and contestant. Levels without a choice are filled in, and what doesn't
 * belong to the lists is replaced, so that a screen always has a complete selection once they are loaded.
 */
export function ContextMenu({
  selection,
  updateSelection,
  hideEvents = false,
  hideSessions = false,
  hideContestants = false,
}: ContextMenuProps) {
  const [showsHidden] = useShowAllContestants();
  const series = useRaceSeriesList();
  const { seasons, ...seasonList } = useSeasonList(selection.raceSeriesID);
  // The last season stands in until one is chosen, so that its events can be read already. `||`
  // passes over an empty ID as well as a missing one.
  const seasonID = selection.seasonID || seasons.at(-1)?._id;
  const { season, events, isLoadingEvents, isErrorEvents } = useEventListInContextMenu(seasonID, selection.eventID);
  const eventID = selection.eventID || currentEvent(events)?._id;
  const { event, sessions, isLoadingSessions, isErrorSessions } = useSessionListInContextMenu(
    eventID,
    selection.sessionID,
  );
  // The season holds the contestants themselves, the event only says which of them take part, so
  // both are needed here.
  const { contestants } = useContestantListInContextMenu(season?.contestants, event?.contestants, showsHidden);
  const now = useSessionClock(sessions);
  const clock = useClock();
  // The callback doesn't read `clock`. It is a dependency so that the labels are built again when
  // it changes, as a session without a name is labelled with its start time.
  const options = useMemo(() => sessionOptions(sessions, now), [sessions, now, clock]);

  // As an effect event it sees the latest selection and lists without being a dependency itself.
  // The race series isn't filled in here, and without one no seasons are read.
  const fill = useEffectEvent(() => {
    // Sessions are sorted by their start, so the first whose end lies ahead is the running or the
    // next one: with ends at 10:30 and 12:00, 10:45 gives the second, 13:00 the last. A missing
    // end parses to NaN, which is never greater, so such a session is only taken as the last of
    // the list. A contestant is chosen only where there are sessions, since its box is empty
    // without them.
    const choices = {
      seasonID: seasons.at(-1)?._id,
      eventID: currentEvent(events)?._id,
      sessionID: (sessions.find(({ tSessionEnd }) => Date.parse(tSessionEnd ?? '') > Date.now()) ?? sessions.at(-1))
        ?._id,
      contestantID: sessions.length ? contestants.at(-1)?._id : undefined,
    };
    // A box may be replacing what else is chosen at this moment.
    const missing = pickBy(choices, (id, level) => !!id && !selection[level]);
    // The effect depends on `selection`. An update without any field could still give a new object
    // and so start the effect over and over.
    if (!isEmptyObject(missing)) updateSelection(missing);
  });
  // After the boxes, which choose for themselves: where both do, this choice stands.
  useEffect(() => fill(), [selection, seasons, events, sessions, contestants]);

  // Until the level above has its choice, nobody knows whether there is one here.
  const isSeasonOpen = seasonList.isLoading || (!selection.raceSeriesID && series.isLoading);
  // An unchosen level passes its uncertainty down: while the race series are loading and nothing
  // is chosen, season, event and session all count as loading instead of saying that there are
  // none. Once a level has an ID, the query made with it decides.
  const isEventOpen = isLoadingEvents || (!seasonID && isSeasonOpen);
  const isSessionOpen = isLoadingSessions || (!eventID && isEventOpen);
  // Nor where it could not be read.
  const hasSeasonFailed = seasonList.isError || (!selection.raceSeriesID && series.isError);
  // Failures go down by the same rule, so that an unread list above isn't shown as an empty one
  // here.
  const hasEventFailed = isErrorEvents || (!seasonID && hasSeasonFailed);

  // The new ID and what the chain lays down for the levels below go out in one update, so that the
  // caller isn't left with a new season and an event of the old one in between.
  const choose = (name: keyof Selection) => (id: string) => updateSelection(withCleared(chain, { [name]: id }));
  const place = { raceSeriesId: selection.raceSeriesID ?? '', seasonId: seasonID ?? '' };
  // The order from top to bottom matters beyond the drawing: the error message and the link for
  // adding something both go by the first level concerned.
  const levels: (LevelProps & { isHidden?: boolean; add: [text: string, path: string] })[] = [
    {
      label: 'Race series',
      width: 'flex-2',
      nameVariable: 'name',
      options: series.raceSeries,
      value: selection.raceSeriesID,
      onChange: choose('raceSeriesID'),
      isLoading: series.isLoading,
      isError: series.isError,
      noOptionsText: 'No RaceSeries',
      add: ['Add a race series', raceSeriesPaths.getIndexPath()],
    },
    {
      label: 'Season',
      width: 'flex-1 min-w-18',
      nameVariable: 'name',
      options: seasons,
      value: seasonID,
      onChange: choose('seasonID'),
      isLoading: isSeasonOpen,
      isError: hasSeasonFailed,
      noOptionsText: 'No Seasons',
      add: ['Add a season', seasonsPaths.getIndexPath(place)],
    },
    {
      label: 'Event',
      width: 'flex-2',
      nameVariable: 'name',
      options: events,
      value: eventID,
      onChange: choose('eventID'),
      isLoading: isEventOpen,
      isError: hasEventFailed,
      noOptionsText: 'No Events',
      add: ['Add an event', seasonPaths.getIndexPath(place)],
      isHidden: hideEvents,
    },
    {
      label: 'Session',
      width: 'flex-1 min-w-28',
      nameVariable: 'shortName',
      options,
      value: selection.sessionID,
      onChange: choose('sessionID'),
      // Takes the time of the call, because `now` stays at the moment when a session was last seen
      // to begin or end.
      findDefaultOption: () => defaultSession(sessions, Date.now())?._id,
      isLoading: isSessionOpen,
      isError: isErrorSessions || (!eventID && hasEventFailed),
      noOptionsText: 'No Sessions',
      add: ['Add a session', eventsPaths.getIdPath({ id: eventID ?? '' })],
      isHidden: hideEvents || hideSessions,
    },
    {
      label: 'Contestant',
      width: 'flex-3',
      nameVariable: 'startNumber',
      options: sessions.length ? contestants : [],
      value: selection.contestantID,
      onChange: choose('contestantID'),
      isLoading: isSeasonOpen || isEventOpen,
      isError: hasSeasonFailed || hasEventFailed,
      noOptionsText: noContestantsText({ eventID, isErrorSessions, hasSessions: sessions.length > 0 }),
      add: ['Add a contestant', seasonPaths.getEditPath(place)],
      isHidden: hideContestants,
    },
  ];
  // Hidden levels are dropped before the search for failed and empty ones, so neither a message
  // nor a link refers to a box that isn't there.
  const shown = levels.filter(({ isHidden }) => !isHidden);
  // A list that still has options from an earlier read keeps its box, even if reading it again has
  // failed.
  const failed = shown.filter(({ isError, isLoading, options }) => isError && !isLoading && !options.length);
  // Of a list that is empty, those below it are, too.
  const empty = shown.find(({ options }) => !options.length);
  // Only the first empty level gets a link: without seasons, "Add a season" is offered and not
  // "Add an event". While that level is loading or has failed, both parts stay undefined and no
  // link is drawn.
  const [addText, addPath] = empty && !empty.isLoading && !empty.isError ? empty.add : [];
  return (
    // Below the choices where there is no room beside them.
    <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-2">
      <div className="flex min-w-0 flex-1 basis-100 divide-x divide-line rounded-sm border border-line">
        {shown.map((level) => {
          // `isHidden` and `add` are taken out, since `Level` hands on to the select box whatever
          // it doesn't use itself.
          const { isHidden: _, add, ...box } = level;
          if (!failed.includes(level)) return <Level key={level.label} {...box} />;
          // Once for all that a failure leaves open.
          if (level !== failed[0]) return null;
          return (
            <p key={level.label} role="alert" className="min-w-0 flex-3 truncate px-2 leading-6 text-error">
              Unable to connect to the database.
            </p>
          );
        })}
      </div>
      {addPath && mayOpen(addPath) && (
        <PageLink to={addPath} isMarked className="px-2">
          {addText}
        </PageLink>
      )}
    </div>
  );
}

type Option = SelectBoxOption & { shortName?: string | null };

interface LevelProps {
  label: string;
  width: string;
  /**
   * The session box can rely on `shortName`, because `sessionOptions` puts the name or the start
   * time where it is empty.
   */
  nameVariable: 'name' | 'shortName' | 'startNumber';
  options: readonly Option[];
  value?: string | null;
  onChange: (id: string) => void;
  findDefaultOption?: () => string | undefined;
  isLoading: boolean;
  isError: boolean;
  noOptionsText: string;
}

/**
 * There is no visible caption, so the label goes to the box as its accessible name. The wrapper
 * carries the width and styles its direct children, a plain span among them.
 */
const Level = ({ label, width, ...box }: LevelProps) => (
  <div className={`flex min-w-0 ${width} *:min-w-0 *:flex-1 [&>span]:h-6 [&>span]:truncate [&>span]:px-2`}>
    <SelectBox
      {...box}
      aria-label={label}
      className="h-6 min-w-0 border-0 bg-transparent text-base font-medium hover:bg-hover"
    />
  </div>
);

/**
 * Expects the events in the order of their start: the first that hasn't ended is the running or
 * the next one. Once all are over it is the last, and undefined for an empty list.
 */
const currentEvent = <Event extends { tEventEnd: string | null }>(events: readonly Event[]) =>
  events.find(({ tEventEnd }) => Date.parse(tEventEnd ?? '') > Date.now()) ?? events.at(-1);

/**
 * The order of the checks counts: without an event no sessions are read, and a failed read leaves
 * the list empty too, so it has to be told before "No Sessions Available".
 */
function noContestantsText(at: { eventID?: string; isErrorSessions: boolean; hasSessions: boolean }) {
  if (!at.eventID) return 'No Event Selected';
  if (at.isErrorSessions) return 'Error Loading Sessions';
  return at.hasSessions ? 'No Contestants' : 'No Sessions Available';
}

/** The time at which a session last began or ended: between those nothing needs to be drawn anew. */
function useSessionClock(sessions: readonly Session[]) {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const look = () =>
      setNow((before) => {
        const time = Date.now();
        // Handing back the old number lets React keep the state, so that a look every five seconds
        // draws nothing anew while the phases are the same.
        return sessionPhases(sessions, time) === sessionPhases(sessions, before) ? before : time;
      });
    // Looks at once as well, since new sessions would otherwise wait a whole round to be compared.
    look();
    const clock = setInterval(look, ROUND);
    return () => clearInterval(clock);
  }, [sessions]);
  return now;
}
