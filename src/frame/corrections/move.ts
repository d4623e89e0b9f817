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

type Item = { path?: string | null };

/** What the items of a package do to the parts; nothing if they only set values. */
export function textOfItems(items: readonly Item[]): string | undefined {
  const has = (kind: RegExp) => items.some(({ path }) => kind.test(path ?? ''));
  if (has(/^part\./)) return 'go to the parts of the package';
  // The part that was made to the former one leaves the car.
  return has(/\.specification$/) ? 'are taken from the parts whose specification changes' : undefined;
}
