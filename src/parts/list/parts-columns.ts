/*
 * Describes the columns of the parts list as data, so that the table, the column chooser and the
 * first selection draw on one definition. Each entry pairs a field name with a function that reads
 * the cell's text from a part, and names an order of the server where the column has one. Only the
 * mileage depends on the unit passed in.
 */
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import type { PartOverviewItem } from '../../api/generated/types.ts';
import { suffixForLength } from '../../domain/display-units.ts';
import { present } from '../../domain/guards.ts';
import { lengthFromSI } from '../../domain/si.ts';

interface PartsListColumn {
  title: string;
  /**
   * Identifies the column in the stored choice and as React key, so it has to be unique. After a
   * rename, choices stored earlier no longer match it.
   */
  field: string;
  /** The server's name of the order. */
  sort?: string;
  /**
   * The list page shows '-' for null, undefined or an empty text, except in the mileage column.
   */
  text: (part: PartOverviewItem) => string | null | undefined;
}

/** Metres in the person's unit. */
const mileageText = (metres: number | null | undefined, unit: EnumLengthUnit) =>
  `${metres ? lengthFromSI(metres, unit).toFixed(2) : 0} ${suffixForLength(unit)}`;

/**
 * Looks for `name` at runtime, since the type passed in does not promise one. No record, or one
 * without the key, gives undefined.
 */
const nameOf = (record: object | null) => (record && 'name' in record ? (record.name as string | null) : undefined);

/**
 * The order of the entries is the order in the table and in the chooser. `firstColumns` calls this
 * just for the field names, which are the same for any unit.
 */
export const partsListColumns = (mileageUnit: EnumLengthUnit): PartsListColumn[] => [
  { title: 'Reference', field: 'reference', sort: 'REFERENCE', text: (part) => part.reference },
  { title: 'Display Name', field: 'displayName', text: (part) => part.displayName },
  { title: 'Description', field: 'description', sort: 'DESCRIPTION', text: (part) => part.description },
  {
    title: 'Part Type',
    field: 'partType',
    sort: 'USERENUMPARTTYPEID',
    text: (part) => nameOf(part.userEnumPartType),
  },
  { title: 'Part #', field: 'partNumber', sort: 'PARTNUMBER', text: (part) => part.partNumber },
  {
    title: 'Mileage',
    field: 'lifetimeMileage',
    sort: 'LIFETIMEMILEAGE',
    // 1500 metres in kilometres read as 1.50 and the unit's suffix. Missing and zero mileage both
    // give a plain 0 with the suffix, so the cell is not left blank.
    text: (part) => mileageText(part.lifetimeMileage, mileageUnit),
  },
  {
    title: 'Manufacturer',
    field: 'manufacturerName',
    sort: 'MANUFACTURER_NAME',
    text: (part) => part.manufacturer?.name,
  },
  {
    title: 'Manufacturer serial ',
    field: 'manufacturerSerialNumber',
    sort: 'MANUFACTURERSERIALNUMBER',
    text: (part) => part.manufacturerSerialNumber,
  },
  { title: 'Manufacturer Part ID', field: 'manufacturerPartID', text: (part) => part.manufacturerPartID },
  { title: 'Part Status', field: 'partStatus', text: (part) => part.partStatus?.userEnumPartStatus?.name },
  { title: 'Locations', field: 'locationName', sort: 'LOCATION_NAME', text: (part) => part.location?.name },
  {
    title: 'Teams',
    field: 'teamName',
    sort: 'TEAM_NAME',
    // Names are joined without a space, as in "A,B". A team whose name is null leaves an empty
    // piece between the commas.
    text: (part) => present(part.teams).map(nameOf).join(','),
  },
  { title: 'Eligible Events', field: 'eligibleEventTypes', text: (part) => part.eligibleEventTypes },
  { title: 'Spec Name', field: 'specificationName', text: (part) => part.specification?.name },
  { title: 'Spec Type', field: 'specificationType', text: (part) => part.specification?.type },
  { title: 'Chassis Spec Name', field: 'chassisSpecName', text: (part) => part.chassisSpecName },
];

/** Shown until somebody chooses otherwise. */
export const firstColumns = partsListColumns('KILOMETRES')
  .map(({ field }) => field)
  .filter((field) => !['displayName', 'description', 'teamName'].includes(field));
