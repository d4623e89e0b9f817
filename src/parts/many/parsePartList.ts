import type { CreateOnePartInput } from '../../api/generated/types.ts';

interface Named {
  _id: string;
  name: string | null;
}

interface Known {
  partTypes: readonly Named[];
  specifications: readonly Named[];
  userEnumPartStatusID: string;
}

/** What to look at before a part is created. */
export type Doubt = 'reference' | 'specification' | 'partType';

export interface ListedPart {
  record: CreateOnePartInput;
  /** As the list names them. */
  partType?: string;
  specification?: string;
  doubts: Doubt[];
}

/**
 * One part from each line of a list with semicolons, behind the line of its heads. A type or specification that nobody
 * knows by this name is left out.
 */
export function parsePartList(text: string, { partTypes, specifications, userEnumPartStatusID }: Known): ListedPart[] {
  const idOf = (records: readonly Named[], name: string | undefined) => records.find((one) => one.name === name)?._id;
  const [, ...lines] = text.split(text.includes('\r\n') ? '\r\n' : '\n');
  return lines.map((line) => {
    const fields = line.split(';');
    const { 5: partType, 10: specification } = fields;
    const record: CreateOnePartInput = {
      reference: fields[0],
      partNumber: fields[2],
      displayName: fields[3],
      manufacturerSerialNumber: fields[4],
      userEnumPartTypeID: idOf(partTypes, partType),
      specificationID: idOf(specifications, specification),
      partStatus: { userEnumPartStatusID },
    };
    return { record, partType, specification, doubts: fields.some(Boolean) ? doubtsAbout(record, partType) : [] };
  });
}

/** A part may have no type, but without a specification it fits nowhere, and never will. */
function doubtsAbout(
  { reference, specificationID, userEnumPartTypeID }: CreateOnePartInput,
  partType: string | undefined,
): Doubt[] {
  if (!reference) return ['reference'];
  return [
    ...(specificationID ? [] : ['specification' as const]),
    ...(partType && !userEnumPartTypeID ? ['partType' as const] : []),
  ];
}
