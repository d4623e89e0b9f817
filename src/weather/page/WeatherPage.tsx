/*
 * Lays out the weather page: the choice of events on top, the plots in the middle, and the options
 * and document list at the side. The chosen events decide which documents are listed, and the
 * listed documents decide the time zone that the plots, the range fields and the labels share.
 * Stored options come from usePageOptions and are passed down by spreading, setters included.
 */
import { keepPreviousData } from '@tanstack/react-query';
import { useMemo, useState } from 'react';
import { useGetWeatherForWeatherPageWeatherSelectorQuery } from '../../api/generated/operations/GetWeatherForWeatherPageWeatherSelector.ts';
import { present } from '../../domain/guards.ts';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { Section } from '../../records/Section.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { EventTreeView } from '../../ui/domain/EventTreeView.tsx';
import { useClock } from '../../ui/domain/useClock.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useRemovedWeather } from '../data/useFollowedWeather.ts';
import { weatherTimeZone } from '../plot/weatherTimeZone.ts';
import { PlottingOptions } from './PlottingOptions.tsx';
import { usePageOptions } from './usePageOptions.ts';
import { WeatherDataSetList } from './WeatherDataSetList.tsx';
import { WeatherPlotPage } from './WeatherPlotPage.tsx';

/** What was measured at the chosen events, and what is forecast */
export function WeatherPage() {
  const options = usePageOptions();
  // Unlike the other options this one is plain state, so it is off again whenever the page is
  // mounted anew.
  const [showSessions, setShowSessions] = useState(false);
  const { selectedEvents } = options;
  // Memoised so that the array keeps its identity while the selection does. The filter in
  // useListedWeather depends on it and would otherwise run on each render.
  const eventIDs = useMemo(() => selectedEvents.map(({ value }) => value), [selectedEvents]);
  const { documents, isError } = useListedWeather(eventIDs);
  useRemovedWeather();
  // Until the documents are there the zone is worked out from an empty list and the clock, so it
  // may change once they arrive.
  const timeZone = weatherTimeZone(documents ?? [], useClock());
  // The list of data sets asks for a chosen event as well as for documents. With the last event
  // removed, the earlier result can still be held and filtered down to an empty array, which would
  // otherwise read as "No weather data found" instead of asking for an event.
  return (
    <div className="-m-2 flex h-[calc(100%+16px)] min-w-0 flex-col">
      <HiddenHeading />
      <div className="flex items-center gap-2 border-b border-line-soft p-1.5">
        <EventTreeView context={options} />
        {!eventIDs.length && (
          <WarningMessage isFixed level="neutral" condensed="px-2 py-0.5" text={chooseEvent} classNames="w-57.5" />
        )}
      </div>
      <div className="flex min-h-0 flex-1">
        <div className="min-w-0 flex-1 content-center overflow-y-auto">
          <WeatherPlotPage {...options} eventIDs={eventIDs} showSessions={showSessions} timeZone={timeZone} />
        </div>
        <aside
          aria-label="Weather options"
          className="flex w-64 shrink-0 flex-col gap-2 overflow-y-auto border-l border-line-soft p-2"
        >
          <Section title="Plotting Options">
            <PlottingOptions
              options={options}
              showSessions={showSessions}
              setShowSessions={setShowSessions}
              timeZone={timeZone}
              documents={documents ?? []}
            />
          </Section>
          <Section title="Select Data Sets">
            {documents && eventIDs.length > 0 ? (
              <WeatherDataSetList {...options} documents={documents} timeZone={timeZone} />
            ) : eventIDs.length ? (
              <DataState data={undefined} isError={isError} className="m-0 p-1" />
            ) : (
              <WarningMessage level="neutral" condensed text={chooseEvent} />
            )}
          </Section>
        </aside>
      </div>
    </div>
  );
}

const chooseEvent = 'Please select an event';

/** The weather documents of these events. While those of a further event are read, the others stay. */
function useListedWeather(eventIDs: readonly string[]) {
  // Without an event nothing is requested. The ids are copied because the query's variables take a
  // mutable array.
  const { data, isError } = useGetWeatherForWeatherPageWeatherSelectorQuery(
    { eventIDs: [...eventIDs] },
    { enabled: eventIDs.length > 0, placeholderData: keepPreviousData },
  );
  // The kept result may belong to an earlier selection, so it is narrowed to the present one.
  // After going from events A and B to A alone, a document of B drops out at once, while one of
  // both A and B stays. Before the first result this is undefined, which the page tells apart from
  // an empty list.
  const documents = useMemo(
    () =>
      data &&
      present(data.weatherAll?.items).filter((document) =>
        document.eventIDs?.some((id) => id && eventIDs.includes(id)),
      ),
    [data, eventIDs],
  );
  // An error counts only when there is nothing to show: if a later read fails, the documents
  // already read stay listed.
  return { documents, isError: isError && !data };
}
