/*
 * Holds the steps of the assign picker and the rules for going from one to the next. A step
 * queries the records below the `id` it gets, turns them into boxes and reports the picked one
 * through `onPick`. `stepOf` finds the current step from the choices made so far, so no step
 * number has to be kept in line with them. The way leads from series to season to contestant, and
 * for an event it passes the event before the contestant.
 */
import { useGetBasicRaceSeriesListQuery } from '../../api/generated/operations/GetBasicRaceSeriesList.ts';
import { useGetEventContestantsForWarehouseQuery } from '../../api/generated/operations/GetEventContestantsForWarehouse.ts';
import { useGetEventsFromSeasonQuery } from '../../api/generated/operations/GetEventsFromSeason.ts';
import { useGetRaceSeriesInfoQuery } from '../../api/generated/operations/GetRaceSeriesInfo.ts';
import { useGetSeasonContestantsForWarehouseQuery } from '../../api/generated/operations/GetSeasonContestantsForWarehouse.ts';
import { notNullish } from '../../domain/guards.ts';
import { WarehousePickerBoxes } from './WarehousePickerBoxes.tsx';
import { type AssignmentKind, startNumberText, type WarehouseContestant } from './warehouse-rows.ts';

/** What has been chosen so far, from the race series down. */
export interface Picked {
  kind: AssignmentKind;
  /**
   * These are filled from the top down, and `stepBack` counts on it: it keeps the series only if
   * there is a season, and the season only if there is an event. From series a and season b it
   * goes back to series a alone, which asks for the season again.
   */
  seriesId?: string;
  seasonId?: string;
  eventId?: string;
}

interface StepProps {
  /** The record above this step. */
  id: string;
  onPick: (id: string) => void;
}

function SeriesStep({ onPick }: StepProps) {
  const query = useGetBasicRaceSeriesListQuery();
  const boxes = (query.data?.raceSeriesAll?.items ?? []).filter(notNullish);
  return <WarehousePickerBoxes query={query} boxes={boxes} empty="No series" onPick={onPick} />;
}

function SeasonStep({ id, onPick }: StepProps) {
  const query = useGetRaceSeriesInfoQuery({ id });
  const boxes = (query.data?.raceSeries?.seasons ?? []).filter(notNullish);
  return <WarehousePickerBoxes query={query} boxes={boxes} empty="No seasons" onPick={onPick} />;
}

function EventStep({ id, onPick }: StepProps) {
  const query = useGetEventsFromSeasonQuery({ seasonID: id });
  const boxes = (query.data?.events?.items ?? []).filter(notNullish);
  return <WarehousePickerBoxes query={query} boxes={boxes} empty="No events" onPick={onPick} />;
}

/**
 * A contestant is shown by its start number: 7 becomes `#7`, and a missing one `#?`.
 */
const boxOf = (contestant: WarehouseContestant) => ({ _id: contestant._id, name: startNumberText(contestant) });

function SeasonContestantStep({ id, onPick }: StepProps) {
  const query = useGetSeasonContestantsForWarehouseQuery({ id });
  const boxes = (query.data?.season?.contestants ?? []).filter(notNullish).map(boxOf);
  return <WarehousePickerBoxes query={query} boxes={boxes} empty="No contestants" onPick={onPick} />;
}

function EventContestantStep({ id, onPick }: StepProps) {
  const query = useGetEventContestantsForWarehouseQuery({ id });
  const event = query.data?.event;
  // Before the answer arrives this is an empty set, which gives no boxes.
  const entered = new Set(event?.contestants?.map((one) => one?._id));
  // The event only says who takes part; the contestants themselves are read from its season. With
  // c1, c2 and c3 in the season and c3 and c1 at the event, the boxes are c1 and c3, in the order
  // of the season.
  const boxes = (event?.season?.contestants ?? []).filter(notNullish).filter(({ _id }) => entered.has(_id));
  return <WarehousePickerBoxes query={query} boxes={boxes.map(boxOf)} empty="No contestants" onPick={onPick} />;
}

/** Where the picker is: what it shows there, and what a choice means. The last one, the contestant, ends it. */
export function stepOf({ kind, seriesId, seasonId, eventId }: Picked) {
  // The first choice that is missing decides the step, so the order of these checks is the order
  // of the questions. Nothing stands above the series, and `SeriesStep` doesn't read the empty id.
  // `as const` keeps `chooses` a literal, which the picker needs to use it as a key of `Picked`.
  if (!seriesId) return { title: 'Select series', Step: SeriesStep, id: '', chooses: 'seriesId' } as const;
  if (!seasonId) return { title: 'Select season', Step: SeasonStep, id: seriesId, chooses: 'seasonId' } as const;
  // Has to come before the check for an event, or the way of a season would ask for one as well.
  // Without `chooses`, the picked id is taken as the contestant.
  if (kind === 'season') return { title: 'Select contestant', Step: SeasonContestantStep, id: seasonId } as const;
  if (!eventId) return { title: 'Select event', Step: EventStep, id: seasonId, chooses: 'eventId' } as const;
  return { title: 'Select contestant', Step: EventContestantStep, id: eventId } as const;
}

/** Without the last choice. */
export const stepBack = ({ kind, seriesId, seasonId, eventId }: Picked): Picked => ({
  kind,
  seriesId: seasonId && seriesId,
  seasonId: eventId && seasonId,
});
