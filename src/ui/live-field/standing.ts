/** How the options of a select read, by their values. */
export const optionsOf = (select: HTMLSelectElement | null): Readonly<Record<string, string>> =>
  Object.fromEntries(Array.from(select?.options ?? [], ({ value, text }) => [value, text]));

/** Why a value was refused, and what stands there instead; the empty text for nothing. */
export const withStanding = (refusal: string, text: string | undefined) =>
  text === undefined ? refusal : `${refusal}\nNow there: ${text || 'nothing'}`;
