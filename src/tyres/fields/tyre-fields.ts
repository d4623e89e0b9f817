import type { EnumTyreInitialCondition } from '../../api/generated/enumerations/EnumTyreInitialCondition.ts';
import type { TyreRecord } from './tyre-record.ts';

interface TyreFieldOption {
  label: string;
  value: string;
}

export interface TyreField<Key extends string = TyreFieldKey | 'status'> {
  key: Key;
  label: string;
  /** "mileage" is stored in metres and shown in the person's unit, "pressure" in pascals, "date" is an instant. */
  kind: 'text' | 'number' | 'mileage' | 'pressure' | 'date' | 'select';
  options?: readonly TyreFieldOption[];
  /** the unit of a plain number */
  suffix?: string;
  /** the same where the label tells it */
  unit?: string;
  step?: number;
  min?: number;
  required?: true;
  /** The value belongs to one tyre only, so it isn't copied to the others of a set. */
  unique?: true;
  /** A choice may be taken back. */
  nullable?: true;
}

export const TYRE_CONDITION_LABELS: Readonly<Record<EnumTyreInitialCondition, string>> = {
  NEW: 'New',
  USED: 'Used',
  SCRUBBED: 'Scrubbed',
};

const named = (value: string): TyreFieldOption => ({ label: value, value });

/** They choose the reference pressures of a run. */
export const tyreTypeOptions = ['Dry', 'Wet'].map(named);

const fields = [
  { key: 'axle', label: 'Axle', kind: 'select', options: ['BOTH', 'FRONT', 'REAR'].map(named) },
  { key: 'barcodeManufacturer', label: 'Barcode Manufacturer', kind: 'text', unique: true },
  { key: 'barcodeRegulation', label: 'Barcode Regulation', kind: 'text', unique: true },
  { key: 'barcodeRim', label: 'Barcode Rim', kind: 'text', unique: true },
  { key: 'barcodeTPMS', label: 'Barcode TPMS', kind: 'text', unique: true },
  { key: 'batteryTPMS', label: 'Battery TPMS', kind: 'text' },
  { key: 'CTyre', label: 'Circumference [m]', kind: 'number', unit: 'm' },
  { key: 'compound', label: 'Compound', kind: 'text' },
  { key: 'compoundComment', label: 'Compound Comment', kind: 'text' },
  { key: 'constructionSpec', label: 'Construction', kind: 'text' },
  { key: 'constructionComment', label: 'Construction Comment', kind: 'text' },
  {
    key: 'initialCondition',
    label: 'Initial Condition',
    kind: 'select',
    options: (['NEW', 'SCRUBBED', 'USED'] as const).map((value) => ({ label: TYRE_CONDITION_LABELS[value], value })),
  },
  { key: 'sRunInitial', label: 'Initial Mileage', kind: 'mileage' },
  { key: 'manufacturer', label: 'Manufacturer', kind: 'text' },
  { key: 'mTyre', label: 'Mass', kind: 'number', suffix: 'kg', step: 0.1, min: 0.1 },
  { key: 'pTyreMinRegulation', label: 'Minimum Pressure - Regulation', kind: 'pressure' },
  { key: 'pTyreMinTeam', label: 'Minimum Pressure - Team', kind: 'pressure' },
  { key: 'name', label: 'Name', kind: 'text', required: true, unique: true },
  { key: 'manufacturingDate', label: 'Production Date', kind: 'date' },
  { key: 'additionalSortProperty', label: 'Shift Code', kind: 'text' },
  { key: 'kTyre', label: 'Stiffness', kind: 'number' },
  { key: 'type', label: 'Type - Pressure Reference', kind: 'select', options: tyreTypeOptions, nullable: true },
] as const satisfies readonly TyreField<keyof TyreRecord>[];

export type TyreFieldKey = (typeof fields)[number]['key'];

/** What is written about a tyre, by label: forms and grid columns alike are made of it. */
export const TYRE_FIELDS: readonly TyreField<TyreFieldKey>[] = fields;

/** By its key, for screens that show single fields. */
export const tyreField = Object.fromEntries(TYRE_FIELDS.map((field) => [field.key, field])) as Readonly<
  Record<TyreFieldKey, TyreField<TyreFieldKey>>
>;

/** With the choice of a status among them, where the server offers any. */
export function tyreFieldsWithStatus(statuses?: readonly { _id: string; name: string }[]): readonly TyreField[] {
  if (!statuses) return TYRE_FIELDS;
  const status: TyreField = {
    key: 'status',
    label: 'Status',
    kind: 'select',
    options: statuses.map(({ _id, name }) => ({ label: name, value: _id })),
    nullable: true,
  };
  return [...TYRE_FIELDS, status].sort((a, b) => a.label.localeCompare(b.label));
}
