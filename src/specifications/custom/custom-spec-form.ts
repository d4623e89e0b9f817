/*
 * Translates a stored custom specification into form values and form values into the input of a
 * write. Plain fields are copied by name, while adjustable properties have a shape of their own in
 * the form and go through `propertiesOf` on the way in and `propertiesInput` on the way out. New
 * properties are numbered after `highest`: with 2, the next ones get 3 and 4.
 */
import { pick } from 'es-toolkit';
import type { CustomSpecificationItem, UpdateByIdSpecificationInput } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { recordInput } from '../fields/record-input.ts';
import { type PropertyValues, propertiesInput, propertiesOf } from './properties/property-form.ts';
import type { CustomTable } from './tables/readCustomTable.ts';

/**
 * Feeds both the type and the `pick` below, so a field that isn't listed here reaches neither. `as
 * const` keeps the names literal, which `Pick` needs.
 */
const plainFields = [
  ...(['name', 'readingsRequired', 'manufacturerID', 'manufacturerReference', 'drawingNumber', 'reference'] as const),
  ...(['subsystem', 'buildSheetDisplayLocationID', 'description', 'decommissioned'] as const),
  ...(['massProperties', 'simulationModels'] as const),
];

/** What the form of a custom specification holds. */
export type CustomSpecValues = Pick<CustomSpecificationItem, (typeof plainFields)[number]> & {
  adjustableProperties: PropertyValues[];
  customTables: CustomTable[];
};

/**
 * Missing tables become an empty array and null entries are dropped, so the form deals with real
 * tables only.
 */
export const customSpecValuesOf = (spec: CustomSpecificationItem): CustomSpecValues => ({
  ...pick(spec, plainFields),
  adjustableProperties: propertiesOf(spec.adjustableProperties),
  customTables: (spec.customTables ?? []).filter(notNullish),
});

export const newCustomSpec = { decommissioned: false, adjustableProperties: [], customTables: [] };

/** As the server takes it. `highest` is the highest index that a property had when the specification was opened. */
export const prepareValuesForSubmit = (
  { adjustableProperties = [], ...values }: Partial<CustomSpecValues>,
  highest = -1,
): UpdateByIdSpecificationInput => ({
  ...(recordInput(values) as UpdateByIdSpecificationInput),
  adjustableProperties: propertiesInput(adjustableProperties, highest),
});
