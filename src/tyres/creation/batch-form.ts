/*
 * Turns the values of the batch form into what is previewed, created and reported. `batchOf` is
 * the centre: it generates the names and decides between sets and single tyres, and the helpers
 * after it read its result. The functions keep no state, so preview and submit can both call them.
 */
import { corners } from '../../domain/corners.ts';
import { emptyToNull, roundToMillimetres, withoutNulls } from '../fields/tyre-form-values.ts';
import { tyreStatusRecord } from '../fields/tyre-status.ts';
import { type CreationType, generateTyres, needsPosition, type TyreBatchResult } from './generateTyres.ts';
import { parseSetNumbers } from './parseSetNumbers.ts';

/**
 * An empty text field is an empty string, while an empty number or select is null;
 * `sharedTyreValues` relies on this to tell what was left out.
 */
export interface BatchFormValues {
  chassisString: string;
  infoString: string;
  setNumbers: string;
  setNumberPadding: number | null;
  setComment: string;
  nameFormat: string;
  createSets: boolean;
  type: string | null;
  compound: string;
  manufacturer: string;
  /** m */
  sRunInitial: number | null;
  /** kg */
  mTyre: number | null;
  status: string | null;
  /** Pa */
  pTyreMinRegulation: number | null;
  /** Pa */
  pTyreMinTeam: number | null;
}

export const emptyBatch: BatchFormValues = {
  chassisString: '',
  infoString: '',
  setNumbers: '',
  setNumberPadding: null,
  setComment: '',
  nameFormat: '',
  createSets: true,
  type: null,
  compound: '',
  manufacturer: '',
  sRunInitial: null,
  mTyre: null,
  status: null,
  pTyreMinRegulation: null,
  pTyreMinTeam: null,
};

/** What every new tyre gets; a field that was left empty isn't sent. */
export const sharedTyreValues = (values: BatchFormValues) => ({
  ...withoutNulls({
    type: values.type,
    compound: emptyToNull(values.compound),
    manufacturer: emptyToNull(values.manufacturer),
    sRunInitial: values.sRunInitial === null ? null : roundToMillimetres(values.sRunInitial),
    mTyre: values.mTyre,
    pTyreMinRegulation: values.pTyreMinRegulation,
    pTyreMinTeam: values.pTyreMinTeam,
  }),
  ...(values.status && tyreStatusRecord(values.status)),
});

/**
 * The order of `corners` decides the order of the tyres, both in the preview of a set and in the
 * flat list of `batchOf`.
 */
export const tyresOf = (set: TyreBatchResult['tyreSets'][number]) => corners.map((corner) => set[`tyre${corner}`]);

/** What would be created: sets, or tyres of their own. */
export function batchOf(values: BatchFormValues, type: CreationType) {
  // `type` must come after the spread: the values have a `type` of their own, the kind of tyre,
  // which the creation mode has to replace.
  const result = generateTyres({ ...values, type });
  // Without set records, the tyres of generated sets are listed singly: two full sets give eight
  // entries in `tyres` and none in `sets`.
  const withSets = type.name === 'set' && values.createSets;
  return {
    result,
    withSets,
    sets: withSets ? result.tyreSets : [],
    tyres: withSets ? [] : [...result.singleTyres, ...result.tyreSets.flatMap(tyresOf)],
  };
}

export type Batch = ReturnType<typeof batchOf>;

export const isEmptyBatch = ({ sets, tyres }: Batch) => !sets.length && !tyres.length;

/** Why these values create nothing; the position is missing in the name where it is "position". */
export function reasonForNothing({ setNumbers, nameFormat }: BatchFormValues, { name }: CreationType) {
  const parsed = parseSetNumbers(setNumbers);
  // An empty text is left to the last line, which asks for the required fields instead of showing
  // a parser error.
  if (setNumbers && !parsed.ok) return parsed.error;
  // The letter counts in either case. A mode that needs it would otherwise give its tyres the same
  // name.
  if (nameFormat && needsPosition(name) && !/p/i.test(nameFormat)) return 'position';
  return setNumbers && nameFormat ? 'Check the form fields' : 'Fill in the required fields';
}

/** What is said when they are there. */
export function createdText({ sets, tyres }: Batch) {
  // Expects a batch that isn't empty, as the form checks before. Three sets are reported with 3 *
  // 4 = 12 tyres, since `tyres` is empty whenever there are sets.
  if (sets.length === 1) return `Tyre set "${sets[0].name}" created, with its four tyres`;
  if (sets.length) return `${sets.length} tyre sets created, with ${sets.length * 4} tyres`;
  return tyres.length === 1 ? `Tyre "${tyres[0].name}" created` : `${tyres.length} tyres created`;
}
