/*
 * Shows the lap types of a race series as a sortable list below a fixed head. The order is a form
 * value of its own, `lapTypeOrder`, while the settings of each row are kept under the lap type's
 * name, so dragging moves rows without touching their settings.
 */
import { useFormContext, useWatch } from 'react-hook-form';
import { SortableList } from '../../ui/SortableList.tsx';
import { LapTypeConfigRow, lapTypeColumns } from './LapTypeConfigRow.tsx';
import type { RaceSeriesFormValues } from './race-series-form.ts';

/** Which lap types the series uses, what they are called there, and their order. */
export function LapTypeConfigSection() {
  const { control, setValue } = useFormContext<RaceSeriesFormValues>();
  // Watched, so that a drop, which writes the new order to the form, draws the list and its
  // position numbers again.
  const order = useWatch({ control, name: 'lapTypeOrder' });
  // Head and rows share `lapTypeColumns`, which keeps the labels above their fields. A lap type
  // serves as its own id, so it must not stand in the order twice. The index counts from 0, the
  // position shown from 1.
  return (
    <section aria-labelledby="lap-types" className="mt-4">
      <h2 id="lap-types" className="text-md font-semibold text-strong">
        Lap types
      </h2>
      <p className="mb-2 text-muted">
        Switch a lap type on to use it in this race series. Drag the rows to set the order of the lap types in the run
        sheet, the run planner and the event.
      </p>
      <div className="border border-line">
        {/* The row's controls carry these names themselves. */}
        <div aria-hidden className="flex h-6.25 items-center border-b border-line bg-surface pl-8 text-2xs text-muted">
          <div className={lapTypeColumns}>
            <span />
            <span>Active</span>
            <span />
            <span>Lap type</span>
            <span>Name</span>
            <span>Display string</span>
            <span>Color</span>
          </div>
        </div>
        <SortableList
          items={order}
          getId={(lapType) => lapType}
          getName={(lapType) => lapType}
          hasFields
          onReorder={(next) => setValue('lapTypeOrder', next, { shouldDirty: true })}
          renderItem={(lapType, index) => <LapTypeConfigRow lapType={lapType} position={index + 1} />}
          itemClassName="border-b border-line-soft last:border-b-0 px-1 py-0.5"
        />
      </div>
    </section>
  );
}
