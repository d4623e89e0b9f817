/*
 * Offers the drivers of the run's contestant as a select field bound to driverID. They come from
 * the session in the context if it lists them, else from a query of their own.
 */
import { useGetContestantDriversQuery } from '../../api/generated/operations/GetContestantDrivers.ts';
import { notNullish } from '../../domain/guards.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';

type Driver = { acronym: string | null };

/** Who has no acronym keeps the place. */
const byAcronym = (a: Driver, b: Driver) => (a.acronym && b.acronym ? a.acronym.localeCompare(b.acronym) : 0);

export function RunSheetDriverSelect() {
  const contestantID = useRunSheetContext(({ runSheet }) => runSheet?.contestantID) ?? '';
  const driverID = useRunSheetContext(({ runSheet }) => runSheet?.driverID);
  // An empty list counts as known too: nothing is fetched, and the field says "No Drivers".
  const known = useRunSheetContext(
    ({ session }) => session?.event?.contestants?.find((one) => one?._id === contestantID)?.drivers,
  );
  // The id falls back to '' to stay a string, and enabled keeps the query from running with it.
  const { data } = useGetContestantDriversQuery({ id: contestantID }, { enabled: !known && !!contestantID });
  // The filter makes a new array, so sort, which works in place, leaves the list in the context or
  // query cache as it was.
  const drivers = (known ?? data?.contestant?.drivers ?? []).filter(notNullish).sort(byAcronym);
  return (
    <RunSheetField
      name="driverID"
      type="select"
      savesChoice
      textAlign="left"
      aria-label="Driver"
      backgroundColour={drivers.find(({ _id }) => _id === driverID)?.displayColor}
      tooltip={drivers.length ? undefined : 'Please add drivers to your contestant'}
      className="w-20"
    >
      <option value="">{drivers.length ? 'Select Driver' : 'No Drivers'}</option>
      {drivers.map(({ _id, acronym, name }) => (
        <option key={_id} value={_id}>
          {acronym || name}
        </option>
      ))}
    </RunSheetField>
  );
}
