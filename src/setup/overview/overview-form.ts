/*
 * Translates the rows of a setup overview between the shape of the server and that of the form. On
 * the way in, nulls become values an input can hold and the quantity is worked out from the name
 * of its unit; on the way out both are reversed. It also supplies blank rows and elements, and the
 * choices for quantity and unit.
 */
import type { EnumPossibleUnit } from '../../api/generated/enumerations/EnumPossibleUnit.ts';
import type { EnumTypedUnitType } from '../../api/generated/enumerations/EnumTypedUnitType.ts';
import type { GetSetupOverviewConfigByIdQuery, SetupOverviewConfigRowInput } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { getUnits } from '../../domain/units.ts';

type StoredRow = NonNullable<
  NonNullable<NonNullable<GetSetupOverviewConfigByIdQuery['setupOverviewConfig']>['rows']>[number]
>;
type StoredElement = NonNullable<NonNullable<StoredRow['elements']>[number]>;

/** What the server gives back of each quantity: its unit, under a name of its own. */
const unitNames = {
  ANGLE: 'angleUnit',
  FORCE: 'forceUnit',
  LENGTH: 'lengthUnit',
  MASS: 'massUnit',
  NUMBER: 'numberUnit',
  POWER: 'powerUnit',
  PRESSURE: 'pressureUnit',
  RATIO: 'ratioUnit',
  SPRING_RATE: 'springRateUnit',
  STRING: 'stringUnit',
  TEMPERATURE: 'temperatureUnit',
  TORQUE: 'torqueUnit',
} satisfies Partial<Record<EnumTypedUnitType, string>>;

/** The quantities that an element can have: those that are still known when it is read again. */
export const quantities = Object.keys(unitNames) as (keyof typeof unitNames)[];

interface FormElement {
  /** Its `_id`, which an edited record loses on its way to the server. */
  storedID?: string | null;
  field: string;
  unitType: { type: string; unit: string };
  /**
   * Either a number or the blank of an empty input; rowInput sends the blank as null.
   */
  gain: number | '';
  decimals: number | '';
  /**
   * The editor has no input for it. It is carried along so that saving returns it unchanged.
   */
  suffix?: string | null;
}

export interface FormRow {
  storedID?: string | null;
  title: string;
  elements: FormElement[];
}

export const newElement = (): FormElement => ({ field: '', unitType: { type: '', unit: '' }, gain: '', decimals: '' });
/**
 * Starts with one element, so that there is something to fill in at once.
 */
export const newRow = (): FormRow => ({ title: '', elements: [newElement()] });

export const unitsOf = (quantity: string) => (quantity ? getUnits(quantity).sort() : []);

function formElement({ _id, field, unitType, gain, decimals, suffix }: StoredElement): FormElement {
  // The quantity shows only in which key is present: { pressureUnit: null } still gives PRESSURE,
  // just without a unit. A test of the value instead of the key would lose such a quantity.
  const type = quantities.find((quantity) => unitType && unitNames[quantity] in unitType) ?? '';
  const unit: string | null = type && (unitType as Record<string, string | null>)[unitNames[type]];
  return {
    storedID: _id,
    field: field ?? '',
    unitType: { type, unit: unit ?? '' },
    gain: gain ?? '',
    decimals: decimals ?? '',
    suffix,
  };
}

export const formRow = ({ _id, title, elements }: StoredRow): FormRow => ({
  storedID: _id,
  title: title ?? '',
  elements: (elements ?? []).filter(notNullish).map(formElement),
});

/**
 * Undoes formRow: storedID becomes _id again, and is undefined for what was newly added. Gain and
 * decimals are compared with the blank exactly, because 0 is a valid entry that a test for truth
 * would turn into null.
 */
export const rowInput = ({ storedID, elements, ...row }: FormRow): SetupOverviewConfigRowInput => ({
  ...row,
  _id: storedID,
  elements: elements.map(({ storedID, unitType, gain, decimals, ...element }) => ({
    ...element,
    _id: storedID,
    gain: gain === '' ? null : gain,
    decimals: decimals === '' ? null : decimals,
    unitType: {
      type: unitType.type as EnumTypedUnitType,
      unit: (unitType.unit || null) as EnumPossibleUnit | null,
    },
  })),
});
