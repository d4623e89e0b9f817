import type { CreateTyreRecordInput } from '../../api/generated/types.ts';
import { factoryResultToCreateRecords } from '../creation/factoryResultToCreateRecords.ts';
import { generateTyres, type TyreBatchEntry } from '../creation/generateTyres.ts';
import { parseSetNumbers } from '../creation/parseSetNumbers.ts';

/** An entry of the file. Its figures are in SI units, and any field may be missing. */
type TemplateEntry = Partial<TyreBatchEntry> &
  Pick<
    CreateTyreRecordInput,
    'compound' | 'sRunInitial' | 'manufacturer' | 'pTyreMinRegulation' | 'pTyreMinTeam' | 'mTyre'
  > & {
    /** The four tyres of a set number become a set. */
    addTyreSetToEvent?: boolean;
  };

const textOf = (value: unknown) => `${value ?? ''}`;

function recordsOf(entry: TemplateEntry) {
  const { type, nameFormat } = entry;
  if (!type || typeof nameFormat !== 'string') throw new Error('An entry lacks its type or its name format.');
  const result = generateTyres({
    nameFormat,
    type,
    setNumbers: textOf(entry.setNumbers),
    setNumberPadding: entry.setNumberPadding,
    chassisString: textOf(entry.chassisString),
    infoString: textOf(entry.infoString),
    setComment: textOf(entry.setComment),
  });
  const { compound, sRunInitial, manufacturer, pTyreMinRegulation, pTyreMinTeam, mTyre } = entry;
  return factoryResultToCreateRecords(result, {
    withSets: entry.addTyreSetToEvent === true && type.name === 'set',
    defaults: { compound, sRunInitial, manufacturer, pTyreMinRegulation, pTyreMinTeam, mTyre },
  });
}

/**
 * The tyres and sets that the entries of a template ask for, and what is wrong with the entries that ask for none. Fails
 * when it isn't a template.
 */
export function readTyreTemplate(template: unknown) {
  if (!Array.isArray(template)) throw new Error('A tyre template is a list of entries.');
  const entries: TemplateEntry[] = template;
  const records = {
    tyres: [] as CreateTyreRecordInput[],
    sets: [] as NonNullable<ReturnType<typeof recordsOf>['sets']>,
  };
  const problems = entries.length ? [] : ['The template has no entries'];
  for (const [at, entry] of entries.entries()) {
    const label = `Entry ${at + 1}${entry.infoString ? ` (${entry.infoString})` : ''}`;
    const parsed = parseSetNumbers(textOf(entry.setNumbers));
    if (!parsed.ok) {
      problems.push(`${label}: ${parsed.error}`);
      continue;
    }
    const { tyres, sets } = recordsOf(entry);
    if (!tyres?.length && !sets?.length)
      problems.push(`${label}: these settings create no tyres, check the name format`);
    records.tyres.push(...(tyres ?? []));
    records.sets.push(...(sets ?? []));
  }
  return { records, problems };
}
