import { getContrastYIQ } from '../domain/colours.ts';

type Color = string | null | undefined;

/** The ground of a user's colour, with a text that stays readable on it. */
export const tyreStatusStyle = (color: Color) =>
  color ? { backgroundColor: color, color: getContrastYIQ(color, 'hard') } : undefined;

/** Fully round, and grey where there is no colour. */
export const tyreStatusClassName = (color: Color) => (color ? 'rounded-full' : 'rounded-full bg-strip text-strong');

/** The arrow of a select, in a colour that stays readable on the user's one. */
export function tyreStatusChevronStyle(color: Color) {
  if (!color) return undefined;
  const stroke = getContrastYIQ(color, 'hard');
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" fill="none" viewBox="0 0 20 20"><path stroke="${stroke}" stroke-linecap="round" stroke-linejoin="round" stroke-width="1.5" d="M6 8l4 4 4-4"/></svg>`;
  return { backgroundImage: `url("data:image/svg+xml,${encodeURIComponent(picture)}")` };
}
