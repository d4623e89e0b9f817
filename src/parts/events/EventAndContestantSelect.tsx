/*
 * Two linked selects that narrow something down to an event and one of its contestants. The
 * component holds no choice of its own: both ids come in as props and each change goes out through
 * `onChoose` as a complete pair. The contestants are read only once an event is chosen, and until
 * then their select is disabled.
 */
import { useGetDataForEventSelectDropdownQuery } from '../../api/generated/operations/GetDataForEventSelectDropdown.ts';
import { useGetEventContestantsQuery } from '../../api/generated/operations/GetEventContestants.ts';
import type { GetEventContestantsQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { dataStateText } from '../../ui/DataState.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import type { SelectOption } from '../../ui/form/selectOptions.ts';
import { eventTree } from './used-parts.ts';

export interface EventAndContestant {
  eventID: string | null;
  /** Nobody: all of them. */
  contestantID: string | null;
}

interface EventAndContestantSelectProps extends EventAndContestant {
  /**
   * Choosing an event sends null for the contestant, since the old one may not take part in the
   * new event; choosing a contestant keeps the event.
   */
  onChoose: (chosen: EventAndContestant) => void;
}

/**
 * Also stands in for the options while the contestants are loading, so that the value null has a
 * label from the start.
 */
const everybody: SelectOption<string | null>[] = [{ label: 'All contestants', value: null }];
/**
 * "All contestants" comes first and the start numbers follow in the order of the answer; an event
 * without a season leaves just the first entry.
 */
const startNumbers = ({ event }: GetEventContestantsQuery) => [
  ...everybody,
  ...present(event?.season?.contestants).map(({ _id, startNumber }) => ({ label: startNumber ?? '', value: _id })),
];

const look = { size: 'sm', spacing: 'tight', labelPosition: 'before' } as const;

export function EventAndContestantSelect({ eventID, contestantID, onChoose }: EventAndContestantSelectProps) {
  const events = useGetDataForEventSelectDropdownQuery(undefined, { select: eventTree });
  // The query is disabled without an event, so the fallback id is not sent.
  const contestants = useGetEventContestantsQuery({ id: eventID ?? '' }, { enabled: !!eventID, select: startNumbers });
  return (
    <>
      <PlainCustomSelect
        select="single"
        {...look}
        enableSearch
        className="w-80"
        label="Select Event"
        options={events.data ?? []}
        emptyMessage={dataStateText(events, 'No events yet')}
        value={eventID ?? undefined}
        onChoose={(id) => onChoose({ eventID: id, contestantID: null })}
      />
      <PlainCustomSelect<string | null>
        select="single"
        {...look}
        className="w-72"
        label="Select Contestant"
        disabled={!eventID}
        options={contestants.data ?? everybody}
        value={contestantID}
        onChoose={(id) => onChoose({ eventID, contestantID: id })}
      />
    </>
  );
}
