/*
 * Lays out what the forms of the weather agents share: a link back to the list, the name, the
 * caller's own fields and the choice of events. The form state belongs to the caller, which passes
 * in its control and the page props. This component loads only the race series, from which it
 * builds the option tree and the test for unknown events.
 */
import { type ReactNode, useMemo } from 'react';
import type { Control } from 'react-hook-form';
import { Link } from 'react-router';
import { useGetRaceSeriesListWithSeasonsAndEventsQuery } from '../../../api/generated/operations/GetRaceSeriesListWithSeasonsAndEvents.ts';
import type { GetRaceSeriesListWithSeasonsAndEventsQuery } from '../../../api/generated/types.ts';
import { notNullish, present } from '../../../domain/guards.ts';
import { branches, leaf } from '../../../domain/option-trees.ts';
import { sortByEventStartTime, sortSeasonByEventStartTime } from '../../../domain/sorting.ts';
import { FullPageFormRHC } from '../../../ui/form/FullPageFormRHC.tsx';
import { SelectFieldMultiple } from '../../../ui/form/SelectField.tsx';
import { TextField } from '../../../ui/form/TextField.tsx';
import { ArrowLeft } from '../../../ui/icons.ts';
import { SkeletonLoader } from '../../../ui/LoadingIndicator.tsx';

/** Events under their seasons and series, without those that have none: what is chosen is an event. */
const eventOptions = ({ raceSeriesAll }: GetRaceSeriesListWithSeasonsAndEventsQuery) =>
  branches((raceSeriesAll?.items ?? []).filter(notNullish), ({ seasons }) =>
    branches((seasons ?? []).filter(notNullish).sort(sortSeasonByEventStartTime), ({ events }) =>
      (events ?? []).filter(notNullish).sort(sortByEventStartTime('asc')).map(leaf),
    ),
  );

/**
 * The fields that this component binds itself; the values of a form that uses it must have them.
 */
interface Common {
  name: string | null;
  eventIDs: (string | null)[] | null;
}

type WeatherConfigFormProps<Values extends Common> = {
  title: string;
  /** Where the list is. */
  listPath: string;
  control: Control<Values>;
  /** Of `useRecordForm`. */
  page: Omit<Parameters<typeof FullPageFormRHC>[0], 'title' | 'children' | 'backButton'>;
  /**
   * Left out, the choice of events may stay empty.
   */
  needsEvents?: boolean;
  /** What the kind of agent has besides its name and events. */
  children: ReactNode;
};

/** The form of both kinds of weather agents. */
export function WeatherConfigForm<Values extends Common>({
  title,
  listPath,
  control: given,
  page,
  needsEvents,
  children,
}: WeatherConfigFormProps<Values>) {
  const { data, isLoading } = useGetRaceSeriesListWithSeasonsAndEventsQuery();
  // Memoized because building the tree filters and sorts several levels. Without data, as after a
  // failed query, there are simply no options.
  const options = useMemo(() => (data ? eventOptions(data) : []), [data]);
  // Tells whether an id is absent from the loaded events. With a and b loaded and a and c stored,
  // it is true for c only, so the field can keep c although no option stands for it. Without data
  // the set is empty and every id counts as unknown.
  const isUnknown = useMemo(() => {
    const seasons = present(data?.raceSeriesAll?.items).flatMap(({ seasons }) => present(seasons));
    const ids = new Set(seasons.flatMap(({ events }) => present(events).map(({ _id }) => _id)));
    return (id: string) => !ids.has(id);
  }, [data]);
  if (isLoading) return <SkeletonLoader />;
  // A control of one value type does not pass for that of another, hence the cast. It holds as
  // long as this component binds only fields of Common; the caller's own fields arrive in children
  // with their own typed control.
  const control = given as unknown as Control<Common>;
  return (
    <div className="flex max-w-192 flex-col gap-2">
      <Link to={listPath} className="flex w-fit items-center gap-1 text-muted hover:text-accent hover:underline">
        <ArrowLeft size={14} aria-hidden />
        Back to the config list
      </Link>
      <FullPageFormRHC {...page} backButton={false} title={title} className="gap-4">
        <TextField
          control={control}
          name="name"
          label="Name"
          rules={{ required: true, maxLength: { value: 30, message: 'At most 30 characters' } }}
        />
        {children}
        <SelectFieldMultiple
          control={control}
          name="eventIDs"
          label="Select Events"
          options={options}
          // Events that this person may not see.
          keeps={isUnknown}
          selectionDisplayLabel="selecteds-and-ancestors"
          rules={needsEvents ? { required: true } : undefined}
        />
      </FullPageFormRHC>
    </div>
  );
}
