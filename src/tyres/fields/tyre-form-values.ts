/*
 * Converts between a tyre as it is read, the values its forms hold and the record sent to the
 * server. Reading fills each gap with the form's empty value, and sending turns empty values back
 * into null or leaves them out. Creating then drops the nulls, while an edit of a set keeps only
 * the fields flagged as changed. The status travels beside the record and is added at the end.
 */
import type { EnumTyreAxle } from '../../api/generated/enumerations/EnumTyreAxle.ts';
import type { EnumTyreInitialCondition } from '../../api/generated/enumerations/EnumTyreInitialCondition.ts';
import { roundDecimal } from '../../domain/numbers.ts';
import { TYRE_FIELDS, type TyreFieldKey } from './tyre-fields.ts';
import type { TyreChange, TyreRecord } from './tyre-record.ts';
import { tyreStatusRecord } from './tyre-status.ts';

/**
 * Fields whose empty form value is the empty string; the other fields use null or undefined for
 * that.
 */
type TextKey =
  | 'name'
  | 'compound'
  | 'compoundComment'
  | 'manufacturer'
  | 'constructionSpec'
  | 'constructionComment'
  | 'barcodeManufacturer'
  | 'barcodeRegulation'
  | 'barcodeRim'
  | 'barcodeTPMS'
  | 'batteryTPMS'
  | 'additionalSortProperty';

/** What the forms of a tyre hold. Numbers are in the units in which they are stored. */
export type TyreFormValues = Record<TextKey, string> & {
  type: string | null;
  axle: EnumTyreAxle | null;
  initialCondition: EnumTyreInitialCondition | null;
  sRunInitial: number | null;
  pTyreMinRegulation: number | null;
  pTyreMinTeam: number | null;
  /** an instant, as UTC text */
  manufacturingDate: string | null;
  /**
   * These three are undefined while empty, unlike the numbers above, and numberOrNull brings both
   * to null on sending.
   */
  CTyre?: number | null;
  kTyre?: number | null;
  mTyre?: number | null;
};

/** With the id of the tyre's status, which is no field of the record. */
export type TyreSetEditValues = TyreFormValues & { status: string | null };

export const emptyTyreFormValues: Readonly<TyreFormValues> = {
  name: '',
  compound: '',
  compoundComment: '',
  manufacturer: '',
  constructionSpec: '',
  constructionComment: '',
  barcodeManufacturer: '',
  barcodeRegulation: '',
  barcodeRim: '',
  barcodeTPMS: '',
  batteryTPMS: '',
  additionalSortProperty: '',
  type: null,
  axle: null,
  initialCondition: null,
  sRunInitial: null,
  pTyreMinRegulation: null,
  pTyreMinTeam: null,
  manufacturingDate: null,
  CTyre: undefined,
  kTyre: undefined,
  mTyre: undefined,
};

/**
 * Goes through TYRE_FIELDS, so the status is not included. Null and undefined give way to the
 * empty value, while a stored 0 is kept.
 */
export const tyreToFormValues = (tyre?: Partial<TyreRecord> | null) =>
  Object.fromEntries(TYRE_FIELDS.map(({ key }) => [key, tyre?.[key] ?? emptyTyreFormValues[key]])) as TyreFormValues;

/**
 * The status id is passed separately because the tyre's own fields don't hold it.
 */
export const tyreToSetEditValues = (
  tyre: Partial<TyreRecord> | null | undefined,
  statusId?: string | null,
): TyreSetEditValues => ({ ...tyreToFormValues(tyre), status: statusId ?? null });

/**
 * Only the exact empty string counts: a text of one blank is sent as it stands.
 */
export const emptyToNull = <T>(value: T) => (value === '' ? null : value) as Exclude<T, ''> | null;
/**
 * Three decimals of a metre, so 12.34567 becomes 12.346.
 */
export const roundToMillimetres = (metres: number) => roundDecimal(metres, 3);

/**
 * Drops null alone; 0, false, undefined and empty strings stay in the record.
 */
export const withoutNulls = <T extends object>(record: T) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null)) as Partial<T>;

/**
 * Tests the type rather than truthiness, so that 0 is sent as a number.
 */
const numberOrNull = (value?: number | null | '') => (typeof value === 'number' ? value : null);

/** What an update sends. Axle and initial condition can be changed, but not taken back. */
export const tyreFormValuesToRecord = (values: TyreFormValues): TyreChange => ({
  name: values.name,
  type: values.type || null,
  ...(values.axle && { axle: values.axle }),
  ...(values.initialCondition && { initialCondition: values.initialCondition }),
  compound: emptyToNull(values.compound),
  compoundComment: emptyToNull(values.compoundComment),
  manufacturer: emptyToNull(values.manufacturer),
  constructionSpec: emptyToNull(values.constructionSpec),
  constructionComment: emptyToNull(values.constructionComment),
  barcodeRegulation: emptyToNull(values.barcodeRegulation),
  barcodeManufacturer: emptyToNull(values.barcodeManufacturer),
  barcodeTPMS: emptyToNull(values.barcodeTPMS),
  barcodeRim: emptyToNull(values.barcodeRim),
  batteryTPMS: emptyToNull(values.batteryTPMS),
  additionalSortProperty: emptyToNull(values.additionalSortProperty),
  sRunInitial: typeof values.sRunInitial === 'number' ? roundToMillimetres(values.sRunInitial) : null,
  CTyre: numberOrNull(values.CTyre),
  kTyre: numberOrNull(values.kTyre),
  pTyreMinRegulation: numberOrNull(values.pTyreMinRegulation),
  pTyreMinTeam: numberOrNull(values.pTyreMinTeam),
  mTyre: numberOrNull(values.mTyre),
  manufacturingDate: values.manufacturingDate || null,
});

/**
 * A new tyre has nothing to clear, so nulls are omitted: a form with only the name T1 gives {
 * name: 'T1' }.
 */
export const tyreFormValuesToCreateRecord = (values: TyreFormValues) => withoutNulls(tyreFormValuesToRecord(values));

/**
 * A missing flag counts as unchanged.
 */
export type DirtyFlags = { readonly [Key in TyreFieldKey | 'status']?: boolean };

/** Only what the user has changed: a colleague may have changed the rest meanwhile. */
export function changedTyreRecord(values: TyreSetEditValues, dirtyFlags: DirtyFlags): TyreChange {
  // The filter runs after the conversion, so a text that the user emptied goes out as null and is
  // cleared. An axle or initial condition set to null is already absent here and isn't sent, even
  // if flagged.
  const changed = Object.entries(tyreFormValuesToRecord(values)).filter(([key]) => dirtyFlags[key as TyreFieldKey]);
  // The record has no key for the status, so its flag is checked separately. Without that flag the
  // spread adds nothing; with it, a null status becomes an empty list.
  return { ...Object.fromEntries(changed), ...(dirtyFlags.status && tyreStatusRecord(values.status)) };
}
