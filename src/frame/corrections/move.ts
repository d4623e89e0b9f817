/** Parts that enter or leave the cars of some runs. */
export interface Move {
  runSheetIDs: string[];
  /** "94.2 km of FP2 run 3 …" */
  text: string;
  /** What is said of the later runs of the session, if they get it, too. */
  later?: string;
}

export const TO_PART = 'go to the new part';
export const FROM_PART = 'are taken from the part';
export const TO_SETUP = 'go to the parts of the other setup';
export const FROM_SETUP = 'are taken from the parts of the setup';
export const TO_ASSEMBLY = 'go to the parts of the other assembly';

export type Item = { path?: string | null; value?: unknown };

/** A package that names parts, and one that may take some away: that of a specification leaves the car with it. */
export const namesParts = (items: readonly Item[]) => items.some(({ path }) => /^part\./.test(path ?? ''));
export const changesSpecification = (items: readonly Item[]) =>
  items.some(({ path }) => /\.specification$/.test(path ?? ''));
