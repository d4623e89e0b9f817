/*
 * Draws a small button that copies one weather value from the previous run sheet into the current
 * one. A click notes the current run sheet, takes the previous weather from the context or,
 * failing that, from the server, and writes the single field that the name prop picks. Without a
 * link to a previous run sheet, or without a value there, it writes nothing and shows a message.
 */
import { fetcher } from '../../../api/fetcher.ts';
import { GetWeatherFromPrevRunSheetDocument } from '../../../api/generated/operations/GetWeatherFromPrevRunSheet.ts';
import type { GetWeatherFromPrevRunSheetQuery } from '../../../api/generated/types.ts';
import { showErrorNotification, showSuccessNotification } from '../../../frame/base/notifications.tsx';
import { useLatestRunSheet, useRunSheetContext } from '../../../runs/data/RunSheetContext.tsx';
import { useWriteRunSheet } from '../../../runs/data/useWriteRunSheet.ts';
import { IconButton } from '../../../ui/Button.tsx';
import { Copy } from '../../../ui/icons.ts';

type Weather = NonNullable<NonNullable<GetWeatherFromPrevRunSheetQuery['runSheet']>['weather']>;

export function CopyPreviousWeatherIcon({ name }: { name: string }) {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const latest = useLatestRunSheet();
  const write = useWriteRunSheet();

  async function previousWeather(prevRunSheetID: string): Promise<Partial<Weather> | null | undefined> {
    const { previousRunSheet } = latest();
    // The ids are compared so that the weather of some other run is not taken by mistake; the
    // request is needed only when they differ.
    if (previousRunSheet?._id === prevRunSheetID) return previousRunSheet.weather;
    const variables = { prevRunSheetID };
    const answer = await fetcher(GetWeatherFromPrevRunSheetDocument, variables)();
    return answer.runSheet?.weather;
  }

  async function copy() {
    const since = latest().runSheet;
    if (!since?.prevRunSheetID) return showErrorNotification('No previous run sheet to take values from');
    // A failed request becomes null here and so ends in the same message as a previous run sheet
    // that lacks the value.
    const weather = await previousWeather(since.prevRunSheetID).catch(() => null);
    const value = weather?.[name as keyof Weather];
    if (!value) return showErrorNotification(`No ${name} value to copy from previous run sheet`);
    const copied = `Previous run sheet weather measurement '${name}' copied to this run sheet`;
    write({ weather: { [name]: value } }, { since, onSuccess: () => showSuccessNotification(copied) });
  }

  if (!isEditable) return null;
  return (
    <IconButton icon={Copy} label={`Copy ${name} value from previous run sheet`} isBesideField small onClick={copy} />
  );
}
