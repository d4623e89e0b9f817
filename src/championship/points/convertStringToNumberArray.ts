const numbersIn = (text: string) =>
  text
    .trim()
    .split(',')
    .filter((piece) => piece !== '')
    .map(Number);

/** Points as they are typed, "25, 18, 15". A list stays as it is. */
export function convertStringToNumberArray(points: string | readonly (number | null)[] | null | undefined) {
  if (!points?.length) return null;
  return typeof points === 'string' ? numbersIn(points) : [...points];
}

/** Refuses what is no list of numbers, or the season would go on without these points. */
export const pointsMistake = (points: unknown) =>
  typeof points === 'string' && !numbersIn(points).every(Number.isFinite)
    ? 'Not a list of numbers: write them with commas, 25, 18, 15'
    : undefined;
