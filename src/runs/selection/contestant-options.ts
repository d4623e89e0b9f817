import type {
  EventContestantForContextMenuVars,
  SeasonContestantForContextMenuVars,
} from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { driverName } from '../../domain/names.ts';

type SeasonContestant = SeasonContestantForContextMenuVars;
type List<Entry> = readonly (Entry | null)[] | null | undefined;

interface ContestantOption extends Omit<SeasonContestant, 'startNumber' | 'class'> {
  /** How the contestant is called in lists: "7 | GT3-021 (ABC.DEF)". */
  startNumber: string;
  driverAcronyms: string;
  class: string;
}

/** `driverIDs` are those who drive at the event, if that is known. */
function toOption(contestant: SeasonContestant, driverIDs: List<string> = []): ContestantOption {
  const { _id, startNumber, chassisNumber, drivers } = contestant;
  const driverAcronyms = (drivers ?? [])
    .filter((driver) => driver && (!driverIDs?.length || driverIDs.includes(driver._id)))
    .map(driverName)
    .filter(Boolean)
    .join('.');
  const name = [startNumber, chassisNumber].filter(Boolean).join(' | ');
  return {
    ...contestant,
    _id: _id || 'unknown',
    startNumber: driverAcronyms ? `${name} (${driverAcronyms})` : name,
    driverAcronyms,
    class: contestant.class?.trim() ? contestant.class : 'unknown',
  };
}

const number = ({ startNumber }: ContestantOption) => Number.parseFloat(startNumber);

const byClassAndNumber = (a: ContestantOption, b: ContestantOption) => {
  if (a.class !== b.class) return a.class < b.class ? -1 : 1;
  return number(a) - number(b) || 0;
};

interface ContestantChoice {
  ofSeason: List<SeasonContestant>;
  /** Who takes part in the event. An event without a list takes everybody of the season. */
  ofEvent: List<EventContestantForContextMenuVars>;
  /** What the person may see; an empty list is no limit. */
  visibleIDs: List<string>;
  showsHidden: boolean;
}

export function contestantOptions({ ofSeason, ofEvent, visibleIDs, showsHidden }: ContestantChoice) {
  const season = (ofSeason ?? []).filter(notNullish);
  const options = ofEvent?.length
    ? ofEvent.filter(notNullish).flatMap((entry) => {
        const contestant = season.find(({ _id }) => _id === entry._id);
        return contestant ? toOption(contestant, entry.driverIDs ?? contestant.driverIDs) : [];
      })
    : season.map((contestant) => toOption(contestant));
  return [...new Map(options.toReversed().map((option) => [option._id, option])).values()]
    .reverse()
    .filter(({ _id }) => !visibleIDs?.length || visibleIDs.includes(_id))
    .filter(({ hidden }) => showsHidden || !hidden)
    .sort(byClassAndNumber);
}
