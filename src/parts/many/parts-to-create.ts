import { newPart, type PartFormValues } from '../fields/part-record.ts';
import { type FieldOptions, fillNameFormat, type GeneratedField } from './fillNameFormat.ts';
import { parseNumberRange } from './parseNumberRange.ts';

export interface MultiPartOptions {
  /** The running numbers, and with them how many parts there are. */
  partNumberRange: string;
  /** With how many digits they are written, unless a field has its own. */
  numberLength: number | null;
  partReference: FieldOptions<'partReference'>;
  partNumber: FieldOptions<'partNumber'>;
  manufacturerSerial: FieldOptions<'manufacturerSerial'>;
}

export type MultiPartFormValues = PartFormValues & { multiPartCreateFieldsOptions: MultiPartOptions };

interface Generated {
  title: string;
  /** What it is called in the names of its inputs and buttons. */
  short: string;
  /** What its running numbers are called. */
  counted: string;
  /** In the part itself. */
  member: 'reference' | 'partNumber' | 'manufacturerSerialNumber';
}

export const generatedFields: Record<GeneratedField, Generated> = {
  partReference: { title: 'Part Reference', short: 'Part ref', counted: 'part reference number', member: 'reference' },
  partNumber: { title: 'Part Number', short: 'Part#', counted: 'part number', member: 'partNumber' },
  manufacturerSerial: {
    title: 'Manufacturer Serial',
    short: 'Man. serial',
    counted: 'manufacturer serial number',
    member: 'manufacturerSerialNumber',
  },
};
export const fieldNames = Object.keys(generatedFields) as GeneratedField[];

type PartNames = Record<Generated['member'], string>;

/** A field may count by numbers of its own, if they are as many. */
export const hasOtherCount = (numberRange: string, partNumberRange: string) =>
  numberRange !== '' && parseNumberRange(numberRange).count !== parseNumberRange(partNumberRange).count;

/** The names of the parts, each worked out when it is asked for. */
function namesOf(options: MultiPartOptions) {
  const range = parseNumberRange(options.partNumberRange);
  const made = fieldNames.map((field) => {
    const { counted, member } = generatedFields[field];
    const own = options[field];
    const numbers = own.numberRange ? parseNumberRange(own.numberRange) : range;
    const mismatch = `Check ${counted} range`;
    const textAt = (place: number) =>
      numbers.count === range.count ? fillNameFormat(own, numbers.numberAt(place), options.numberLength) : mismatch;
    return [member, textAt] as const;
  });
  const namesAt = (place: number) =>
    Object.fromEntries(made.map(([member, textAt]) => [member, textAt(place)])) as PartNames;
  return { count: range.count, namesAt };
}

/** One character is no name. */
const isNamed = (names: PartNames) => Object.values(names).some((text) => text.length > 1);

const first = (count: number, namesAt: (place: number) => PartNames) =>
  Array.from({ length: count }, (_, place) => namesAt(place));

/** So many are looked at while one is typing. */
const LOOKED_AT = 1000;

/** The first parts, and how many there are beside them. Of very many it is taken for granted that they go on alike. */
export function previewOf(options: MultiPartOptions, shown: number) {
  const { count, namesAt } = namesOf(options);
  const all = first(Math.min(count, LOOKED_AT), namesAt);
  const named = all.filter(isNamed);
  const rest = all.length && isNamed(all[all.length - 1]) ? count - all.length : 0;
  return { parts: named.slice(0, shown), more: Math.max(0, named.length + rest - shown) };
}

type PartToCreate = ReturnType<typeof newPart>;

/** All of them: the shared values, each with names of its own. */
export function buildPartsToCreate({ multiPartCreateFieldsOptions, ...shared }: MultiPartFormValues): PartToCreate[] {
  const { count, namesAt } = namesOf(multiPartCreateFieldsOptions);
  return first(count, namesAt)
    .filter(isNamed)
    .map((names) => newPart({ ...shared, ...names }));
}
