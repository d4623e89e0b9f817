/** Points as they are typed, "25, 18, 15": what is no number is left out. A list stays as it is. */
export function convertStringToNumberArray(points: string | readonly (number | null)[] | null | undefined) {
  if (!points?.length) return null;
  if (typeof points !== 'string') return [...points];
  return points
    .trim()
    .split(',')
    .filter((piece) => piece !== '')
    .map(Number)
    .filter(Number.isFinite);
}
