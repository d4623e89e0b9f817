import { getContrastYIQ } from '../domain/colours.ts';

type ColorPillProps = { text?: string | null; color?: string | null };

/** A text on a colour that the user has chosen, cut where it is too long. */
export const ColorPill = ({ text, color }: ColorPillProps) => (
  <span
    title={text ?? undefined}
    style={color ? { backgroundColor: color, color: getContrastYIQ(color, 'hard') } : undefined}
    className="inline-block h-4.5 max-w-full truncate rounded-full bg-strip px-2 align-middle text-xs leading-4.5 font-medium text-strong"
  >
    {text}
  </span>
);
