import { cn } from '../../cn.ts';
import type { FieldLook } from '../../fieldLook.tsx';

const box =
  'block h-[19px] w-full min-w-0 rounded-[2px] border border-line bg-field px-1 text-xs leading-[17px] text-strong';

/** Four of them fit a row. The one with the focus is seen from a step away. */
export const cellField = ({ state }: Pick<FieldLook, 'state'> = {}) =>
  cn(
    box,
    'outline-none placeholder:text-muted focus:relative focus:z-1 focus:border-accent focus:bg-accent-soft focus:ring-2 focus:ring-accent',
    state === 'inprogress' && waitingCell,
    state === 'error' && 'border-error ring-1 ring-error focus:border-error focus:ring-error',
  );

/** Its value is not on the server yet. */
export const waitingCell = 'border-warning-line ring-1 ring-warning-line';

/** What looks like a field that nobody uses. */
export const unusedField = `${box} cursor-text`;

/** A field that opens a list, with an arrow of its own: the browser's would stand elsewhere beside a mere text. */
export const choiceField =
  'appearance-none pr-4 bg-no-repeat bg-[length:4px_4px] bg-[position:right_8px_center,right_4px_center] bg-[image:linear-gradient(45deg,transparent_50%,var(--color-muted)_50%),linear-gradient(-45deg,transparent_50%,var(--color-muted)_50%)]';

/** Room for so many letters, capitals among them. */
export const roomFor = (letters: number, more = 2) => ({ minWidth: `${Math.ceil(letters * 1.1) + more}ch` });

/** The fields of a row, those that nobody uses among them. */
export const anyField = ':is(input:not([type=checkbox]), select, [data-field])';
