/*
 * Offers the event's weather documents of type MEASUREMENT in a popup and writes the means of the
 * chosen one to the run sheet. The button holds the open state, and the list in the popup loads
 * the documents by event id. A click on a document fetches its points, cuts them to the time
 * around the run, averages them and hands the result to the write, which reports success or
 * failure through callbacks.
 */
import { useRef } from 'react';
import { fetcher } from '../../../api/fetcher.ts';
import { GetWeatherDataByWeatherDocIdDocument } from '../../../api/generated/operations/GetWeatherDataByWeatherDocId.ts';
import { useGetWeatherForGetWeatherButtonQuery } from '../../../api/generated/operations/GetWeatherForGetWeatherButton.ts';
import {
  showWeatherConfirmationNotification,
  showWeatherErrorNotification,
} from '../../../frame/base/notifications.tsx';
import { useLatestRunSheet, useRunSheetContext } from '../../../runs/data/RunSheetContext.tsx';
import { useWriteRunSheet } from '../../../runs/data/useWriteRunSheet.ts';
import { Button } from '../../../ui/Button.tsx';
import { dataStateText } from '../../../ui/DataState.tsx';
import { useOpening } from '../../../ui/dialog/useOpening.ts';
import { DisplayTime } from '../../../ui/domain/DisplayTime.tsx';
import { FloatingPopup } from '../../../ui/FloatingPopup.tsx';
import { Download } from '../../../ui/icons.ts';
import { pointsOfRun, weatherMeans } from './weather-means.ts';

/** Takes over what a weather station of the event has measured around the run. */
export function GetWeatherButton() {
  const eventID = useRunSheetContext(({ session }) => session?.eventID);
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const { isOpen, setOpen } = useOpening();
  const button = useRef<HTMLSpanElement>(null);
  // Comes after the hooks, because React needs the same hooks in the same order when isEditable
  // changes between renders.
  if (!isEditable) return null;
  return (
    <span ref={button}>
      <Button
        ghost
        condensed
        icon={Download}
        toolTip="Read data from weather documents"
        className="h-5 text-xs"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        Get
      </Button>
      <FloatingPopup
        open={isOpen}
        floatingPositionRef={button}
        placement="bottom-end"
        label="Weather documents"
        onClickOutside={() => setOpen(false)}
      >
        {eventID && <WeatherDocuments eventID={eventID} close={() => setOpen(false)} />}
      </FloatingPopup>
    </span>
  );
}

function WeatherDocuments({ eventID, close }: { eventID: string; close: () => void }) {
  const { data, isError } = useGetWeatherForGetWeatherButtonQuery({ eventIDs: [eventID] });
  // While data is undefined the list is empty, so loading, failure and a lack of documents all end
  // in the one text below. Null items fail the comparison and drop out.
  const documents = (data?.weatherAll?.items ?? []).filter((one) => one?.type === 'MEASUREMENT');
  const trackTimeZone = useRunSheetContext(({ session }) => session?.event?.track?.timeZone);
  const latest = useLatestRunSheet();
  const write = useWriteRunSheet();

  async function take(weatherDocID: string) {
    const failed = () => showWeatherErrorNotification('Unable to update Weather');
    // Read before the request, so that the time window and the write rest on the same run sheet,
    // even if the context moves on meanwhile.
    const since = latest().runSheet;
    try {
      const { weather } = await fetcher(GetWeatherDataByWeatherDocIdDocument, {
        weatherDocID,
      })();
      // The window reaches 15 minutes beyond both ends: a run from 10:00 to 10:20 takes points
      // from 09:45 to 10:35 inclusive. If the start or end is missing, its limit is NaN, no
      // comparison holds and no point is left.
      const means = weatherMeans(pointsOfRun(weather?.data ?? [], since ?? {}));
      // Quantities without a value are left out of the means, so an empty object means that there
      // is nothing to write, and a partial one writes just what was measured.
      if (Object.keys(means).length) {
        const onSuccess = () => showWeatherConfirmationNotification('Weather Updated');
        // Returned without await, so the catch below would not see a later rejection of the write;
        // onError reports that case.
        return write({ weather: means }, { since, onSuccess, onError: failed });
      }
      close();
      showWeatherErrorNotification('No weather data found for the runsheet time frame.');
    } catch {
      // Reached when the request or the averaging throws. The popup is not closed here, so another
      // document can be tried.
      failed();
    }
  }

  if (!documents.length)
    return <p className="px-3 py-1 text-muted">{dataStateText({ data, isError }, 'No measurements')}</p>;
  return documents.map(
    (document) =>
      document && (
        <button
          key={document._id}
          type="button"
          onClick={() => take(document._id)}
          className="flex min-h-7 w-full items-center gap-3 px-3 text-left -outline-offset-2 hover:bg-hover"
        >
          <span className="flex-1">{document.source}</span>
          <DisplayTime dateTime={document.time} useUserPreference trackTimeZone={trackTimeZone} />
        </button>
      ),
  );
}
