/*
 * Lets the user pick the track layouts of an event and, once at least one is picked, enter an
 * average lap time. Both values live in the surrounding form, which has to provide its context and
 * an array for `trackLayoutIDs`. The options come from the track list, whose state is shown in
 * place of the fields until it has data.
 */
import { useFormContext, useWatch } from 'react-hook-form';
import { DataState } from '../../ui/DataState.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { SelectFieldMultiple } from '../../ui/form/SelectField.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useTrackList } from './track-list.ts';

const seconds = { type: 'TIME', unit: 'SECONDS' } as const;

interface TrackFields {
  trackLayoutIDs: string[];
  /** s */
  tLapAverage: number | null;
}

/** The track layouts of an event, in the form around. */
export function TrackSearch() {
  const { control } = useFormContext<TrackFields>();
  // Counts what the form holds at the moment, so the lap time and the warning swap as soon as the
  // selection changes.
  const hasLayout = useWatch({ control, name: 'trackLayoutIDs' }).length > 0;
  const { options, read } = useTrackList();
  // This return has to stay below the hooks, which must run in the same order on every render.
  if (!read.data) return <DataState {...read} />;
  return (
    <div className="flex flex-col gap-2">
      <div className="flex gap-2">
        <SelectFieldMultiple
          control={control}
          name="trackLayoutIDs"
          label="Tracks and TrackLayout(s)"
          options={options}
          selectionDisplayLabel="selecteds-and-ancestors"
        />
        {hasLayout && (
          <NumberField
            control={control}
            name="tLapAverage"
            label="Average lap time (s)"
            typedUnit={seconds}
            suffix={undefined}
            className="w-40"
          />
        )}
      </div>
      {!hasLayout && (
        <WarningMessage isFixed condensed text="No track layout selected. Please select a layout." classNames="mx-0" />
      )}
    </div>
  );
}
