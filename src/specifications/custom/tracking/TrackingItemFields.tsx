/*
 * Lays out the form of a tracking item and switches its fields on and off by what is typed so far.
 * It watches the form values, finds the chosen tracking source among those of the specification,
 * and derives the display format from both. That format gives the unit of the default value and
 * the limits. The form itself must be provided further up, as the values come from its context.
 */
import { useWatch } from 'react-hook-form';
import { EnumDisplayUnit } from '../../../api/generated/enumerations/EnumDisplayUnit.ts';
import { EnumTrackingItemOperator } from '../../../api/generated/enumerations/EnumTrackingItemOperator.ts';
import { useGetTrackingSourcesByChassisSpecIdQuery } from '../../../api/generated/operations/GetTrackingSourcesByChassisSpecId.ts';
import { isDistance } from '../../../domain/is-distance.ts';
import { trackedFormat } from '../../../domain/tracked-value.ts';
import { RecordOptions } from '../../../records/RecordOptions.tsx';
import { InputFormField } from '../../../ui/stateful-form/InputFormField.tsx';
import { StyledInput } from '../../../ui/stateful-form/StyledInput.tsx';
import { EnumField } from '../../fields/EnumField.tsx';
import { trackingSourcesOf } from '../../tracking-sources/tracking-sources.ts';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';
import { TrackingItemPicture } from './TrackingItemPicture.tsx';
import type { TrackingItemValues } from './tracking-item.ts';

const onlySingle = 'Only applicable for non-array tracking items';

/** What is counted or measured over the life of a part, and its limits. */
export function TrackingItemFields() {
  // Called without a field name, it follows every value, so the whole form renders again at each
  // change. The values are partial: a field may have none yet.
  const item = useWatch() as Partial<TrackingItemValues>;
  // `_id` decides on the picture field below: the picture is stored under the id of the item, so
  // an item without one can't have it.
  const { _id, isArray, cumulativeCalculation } = item;
  const { id } = useChassisSpecContext();
  // Undefined until the sources have arrived. Until then no source is found, and the unit and
  // decimals show as the item's own editable fields, even if a source is set.
  const { data: sources } = useGetTrackingSourcesByChassisSpecIdQuery({ id }, { select: trackingSourcesOf });
  const source = sources?.find((one) => one._id === item.trackingSourceID);
  // The form holds only the id of the source, while `trackedFormat` and `isDistance` are given the
  // item with the source itself.
  const tracked = { ...item, trackingSource: source };
  // Worked out anew at each render, so another source or display unit changes the unit of the
  // value fields at once.
  const { displayUnit, typedUnit: unit } = trackedFormat(tracked);
  // Shared by the five number fields at the bottom. The step "any" admits decimals, and a unit of
  // type STRING is left out, so that those fields get no unit at all.
  const value = { as: 'number', step: 'any', typedUnit: unit.type === 'STRING' ? undefined : unit };
  // Switches off the default value, the operator and all four limits. Otherwise
  // `cumulativeCalculation` picks the pair in use: if it is set, the two cumulative limits are
  // open and the plain two are locked; if not, it is the other way round. A locked field stays in
  // place and is not removed.
  const hasNone = displayUnit === 'NONE';
  // Spread into the fields that don't go with multi tracking. It is undefined for a single item,
  // and spreading that adds nothing. "Multi Tracking Elements" works the opposite way and is open
  // only for an array.
  const single = isArray ? { disabled: true, toolTip: onlySingle } : undefined;
  return (
    <div className="flex w-192 max-w-full flex-col">
      <InputFormField name="name" label="Name" required />
      <div className="mt-2 grid grid-cols-4 items-end gap-x-4 gap-y-2">
        <InputFormField name="trackingSourceID" label="Tracking Source" as="select" {...single}>
          <RecordOptions records={sources} />
        </InputFormField>
        {source ? (
          <>
            <StyledInput
              label="Display unit (from tracking source)"
              canFail
              readOnly
              value={source.displayUnit ?? 'NONE'}
            />
            <StyledInput label="Display decimals (from tracking source)" canFail readOnly value={source.NDecimals} />
          </>
        ) : (
          <>
            <EnumField
              name="displayUnit"
              label="Display unit"
              values={Object.values(EnumDisplayUnit).filter((unit) => unit !== 'NONE')}
            />
            <InputFormField name="NDecimals" label="Display decimals" as="number" min={0} />
          </>
        )}
        <InputFormField name="arrayElements" label="Multi Tracking Elements" as="number" min={0} disabled={!isArray} />
      </div>
      <div className="mb-2 flex flex-wrap gap-x-6">
        {/* Its tooltip takes a whole line around it otherwise. */}
        {[
          { name: 'active', label: 'active' },
          { name: 'resettable', label: 'resettable', ...single },
          { name: 'useInSimulation', label: 'Use in simulation' },
          { name: 'cumulativeCalculation', label: 'Cumulative calculation', ...single },
          { name: 'isArray', label: 'Multi Tracking' },
        ].map((box) => (
          <span key={box.name}>
            <InputFormField {...box} as="checkbox" />
          </span>
        ))}
      </div>
      <div className="flex gap-4">
        <InputFormField name="description" label="Description" as="textarea" />
        {_id && <TrackingItemPicture id={_id} />}
      </div>
      <div className="grid grid-cols-3 gap-x-4 gap-y-2">
        <InputFormField
          {...value}
          name="defaultValue"
          label="Default value "
          min={isDistance(tracked) ? 0 : undefined}
          disabled={hasNone}
        />
        <InputFormField
          {...value}
          name="warningValue"
          label="Warning value"
          disabled={hasNone || !!cumulativeCalculation}
        />
        <InputFormField
          {...value}
          name="criticalValue"
          label="Critical value"
          disabled={hasNone || !!cumulativeCalculation}
        />
        <EnumField
          name="operator"
          label="Limit Operator"
          values={Object.values(EnumTrackingItemOperator)}
          disabled={hasNone}
        />
        <InputFormField
          {...value}
          name="warningCumulativeValue"
          label="Warning cumulative value"
          disabled={hasNone || !cumulativeCalculation}
        />
        <InputFormField
          {...value}
          name="criticalCumulativeValue"
          label="Critical cumulative value"
          disabled={hasNone || !cumulativeCalculation}
        />
      </div>
    </div>
  );
}
