import { cn } from './cn.ts';
import { tyreStatusClassName, tyreStatusStyle } from './tyreStatusStyle.ts';

type ColorPillProps = { text?: string | null; color?: string | null };

/** A text on a colour that the user has chosen, cut where it is too long. */
export const ColorPill = ({ text, color }: ColorPillProps) => (
  <span
    title={text ?? undefined}
    style={tyreStatusStyle(color)}
    className={cn(
      'inline-block h-4.5 max-w-full truncate px-2 align-middle text-xs leading-4.5 font-medium',
      tyreStatusClassName(color),
    )}
  >
    {text}
  </span>
);
