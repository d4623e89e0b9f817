import type { CreateOnePartInput, PartForPartEditPageVars } from '../../api/generated/types.ts';
import { withoutEmpty } from '../../records/write.ts';

/** What the forms of a part hold. An emptied text is the empty text, an emptied choice null. */
export type PartFormValues = Pick<
  PartForPartEditPageVars,
  | 'description'
  | 'displayName'
  | 'eligibleEventTypes'
  | 'locationID'
  | 'manufacturerID'
  | 'manufacturerPartID'
  | 'manufacturerSerialNumber'
  | 'notes'
  | 'partNumber'
  | 'readingLocationOverride'
  | 'reference'
  | 'specificationID'
  | 'teamIDs'
  | 'userEnumPartTypeID'
> & {
  /** Without it the part doesn't exist yet, and its notes take no pictures. */
  _id?: string;
  partStatus: { userEnumPartStatusID: string | null };
};

export const partToFormValues = (part: PartForPartEditPageVars): PartFormValues => ({
  _id: part._id,
  description: part.description,
  displayName: part.displayName,
  eligibleEventTypes: part.eligibleEventTypes,
  locationID: part.locationID ?? '',
  manufacturerID: part.manufacturerID,
  manufacturerPartID: part.manufacturerPartID,
  manufacturerSerialNumber: part.manufacturerSerialNumber,
  notes: part.notes,
  partNumber: part.partNumber,
  partStatus: { userEnumPartStatusID: part.partStatus?.userEnumPartStatusID ?? null },
  readingLocationOverride: part.readingLocationOverride,
  reference: part.reference,
  specificationID: part.specificationID,
  teamIDs: part.teamIDs,
  userEnumPartTypeID: part.userEnumPartTypeID,
});

/** What a new part starts with. */
export const emptyPart: PartFormValues = {
  description: '',
  displayName: '',
  eligibleEventTypes: 'ALL',
  locationID: '',
  manufacturerID: null,
  manufacturerPartID: '',
  manufacturerSerialNumber: '',
  notes: '',
  partNumber: '',
  partStatus: { userEnumPartStatusID: null },
  readingLocationOverride: null,
  reference: '',
  specificationID: null,
  teamIDs: null,
  userEnumPartTypeID: null,
};

const WRITABLE = [
  'concurrentUseAllowed',
  'description',
  'displayName',
  'eligibleEventTypes',
  'isVirtualPart',
  'lifetimeMileage',
  'locationID',
  'manufacturerID',
  'manufacturerPartID',
  'manufacturerSerialNumber',
  'notes',
  'partNumber',
  'properties',
  'readingLocationOverride',
  'reference',
  'rootAssemblyIDs',
  'rootSpecificationID',
  'specificationID',
  'tagIDs',
  'teamIDs',
  'trackingMeasurementHistoryIDs',
  'userEnumPartTypeID',
] as const satisfies readonly (keyof CreateOnePartInput)[];

type Writable = Pick<CreateOnePartInput, (typeof WRITABLE)[number]>;

/** Of a part or a form, what the server takes. An empty text is null there. */
export function cleanPartForSubmit(values: object): Writable {
  const given = values as Record<string, unknown>;
  const fields = WRITABLE.filter((name) => given[name] !== undefined);
  return Object.fromEntries(fields.map((name) => [name, given[name] === '' ? null : given[name]]));
}

/** A part that is created as the copy of another one has run nothing, is built in nowhere and was never measured. */
export const partCopy = (part: PartForPartEditPageVars, { partStatus, ...values }: PartFormValues) => ({
  ...cleanPartForSubmit({
    ...part,
    ...values,
    lifetimeMileage: undefined,
    rootAssemblyIDs: undefined,
    trackingMeasurementHistoryIDs: undefined,
  }),
  partStatus,
  eligibleEventTypes: values.eligibleEventTypes || ('ALL' as const),
});

/** What creates a part, from the form of a new one. */
export const newPart = ({ _id, ...values }: PartFormValues) => ({
  ...withoutEmpty(values),
  eligibleEventTypes: values.eligibleEventTypes || ('ALL' as const),
});

/** The answers that show parts, for `refresh`. */
export const partQueries = [
  'GetDataOverviewParts',
  'GetDataOverviewPartsInfiniteQuery',
  'GetAvailablePartsForAssemblyForAssemblyEditPageInfiniteQuery',
  'GetPartByIdForPartEditPage',
  'GetPartsForSetupSheetFlexSelect',
] as const;
