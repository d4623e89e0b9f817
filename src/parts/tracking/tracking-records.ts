import type {
  AddTrackingRecordGeneralMutationVariables,
  AddTrackingRecordOverrideMutationVariables,
  AddTrackingRecordValueMutationVariables,
  UpdateByIdTrackingRecordInput,
} from '../../api/generated/types.ts';
import { partQueries } from '../fields/part-record.ts';
import { isText, type TrackingItem, type TrackingRecord } from './tracking-texts.ts';

/** What the dialog of a record holds. Numbers are in SI units. */
export interface TrackingValues {
  type: '' | 'GENERAL' | 'OVERRIDE' | 'VALUE';
  reset: boolean;
  /** an instant, as UTC text */
  date: string | null;
  value: number | null;
  valueString: string;
  cumulativeValue: number | null;
  arrayValues: (number | null)[];
  notes: string;
}

export const emptyTrackingValues: TrackingValues = {
  type: '',
  reset: false,
  date: null,
  value: null,
  valueString: '',
  cumulativeValue: null,
  arrayValues: [],
  notes: '',
};

export const trackingToValues = (record: TrackingRecord): TrackingValues => ({
  type: record.type ?? 'VALUE',
  reset: !!record.reset,
  date: record.date,
  value: record.value,
  valueString: record.valueString ?? '',
  cumulativeValue: record.cumulativeValue,
  arrayValues: record.arrayValues ?? [],
  notes: record.notes ?? '',
});

type NewRecord =
  | { kind: 'general'; record: AddTrackingRecordGeneralMutationVariables['record'] }
  | { kind: 'override'; record: AddTrackingRecordOverrideMutationVariables['record'] }
  | { kind: 'value'; record: AddTrackingRecordValueMutationVariables['record'] };

/** A text has a number, too, or the server would take it for one that is missing. */
const measuredValue = (item: TrackingItem, { value, valueString }: TrackingValues) =>
  isText(item) ? { valueString, value: 0 } : { value, valueString: null };

/** What adds a record to a part. Without a date it is one of this moment. */
export function newTrackingRecord(
  partID: string,
  item: TrackingItem,
  values: TrackingValues,
  now = new Date().toISOString(),
): NewRecord {
  const { type, reset, cumulativeValue, notes } = values;
  const common = { date: values.date || now, notes, partID, trackingItemID: item._id };
  if (item.isArray) return { kind: 'value', record: { ...common, arrayValues: arrayOf(item, values) } };
  if (type === 'OVERRIDE') return { kind: 'override', record: { ...common, cumulativeValue, type } };
  if (type === 'VALUE') return { kind: 'value', record: { ...common, ...measuredValue(item, values), type } };
  return { kind: 'general', record: { ...common, type: 'GENERAL', ...(reset && { reset }) } };
}

const arrayOf = ({ arrayElements }: TrackingItem, { arrayValues }: TrackingValues) =>
  Array.from({ length: arrayElements ?? 0 }, (_, index) => arrayValues[index] ?? null);

/** The same record with what was edited. What an override sets can't be changed. */
export function changedTrackingRecord(item: TrackingItem, values: TrackingValues): UpdateByIdTrackingRecordInput {
  const { date, notes, reset, type } = values;
  if (item.isArray) return { date, notes, arrayValues: arrayOf(item, values) };
  if (type === 'VALUE') return { date, notes, type, ...measuredValue(item, values) };
  return { date, notes, type: type || null, reset: type === 'GENERAL' && reset };
}

/** A record moves what the part has run, wherever that shows. */
export const trackingQueries = [...partQueries, 'GetPartTracking', 'GetPartMileagesForAssemblyPage'] as const;
