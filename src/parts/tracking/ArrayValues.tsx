import { suffixForTypedUnit } from '../../domain/display-units.ts';
import { trackedNumber } from '../../domain/tracked-value.ts';
import { arrayElementColour } from './arrayElementColour.ts';
import { type TrackingItem, type TrackingRecord, trackingUnit } from './tracking-texts.ts';

interface ArrayValuesProps {
  item: TrackingItem;
  record: Pick<TrackingRecord, 'arrayValues'> | null;
}

/** What was measured at each place, from the first on. One that is beyond a limit is seen at once. */
export function ArrayValues({ item, record }: ArrayValuesProps) {
  const values = record?.arrayValues ?? [];
  if (!values.some((value) => typeof value === 'number')) return null;
  return (
    <span className="inline-flex flex-wrap gap-x-2 tabular-nums">
      {values.map((value, place) => (
        <span key={place} className={arrayElementColour(item, value)}>
          {trackedNumber(value, item) || '–'}
        </span>
      ))}
      {suffixForTypedUnit(trackingUnit(item))}
    </span>
  );
}
