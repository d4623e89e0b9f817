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

/**
 * One part from each line of a list with semicolons, behind the line of its heads. A type or specification that nobody
 * knows by this name is left out.
 */
export function parsePartList(text: string, { partTypes, specifications, userEnumPartStatusID }: Known) {
  const idOf = (records: readonly Named[], name: string | undefined) => records.find((one) => one.name === name)?._id;
  const [, ...lines] = text.split(text.includes('\r\n') ? '\r\n' : '\n');
  return lines.map((line): CreateOnePartInput => {
    const fields = line.split(';');
    return {
      reference: fields[0],
      partNumber: fields[2],
      displayName: fields[3],
      manufacturerSerialNumber: fields[4],
      userEnumPartTypeID: idOf(partTypes, fields[5]),
      specificationID: idOf(specifications, fields[10]),
      partStatus: { userEnumPartStatusID },
    };
  });
}
