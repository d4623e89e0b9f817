import { memoize } from 'es-toolkit';
import { type CellText, numbers } from '../../ui/grid/editing/cell-text.ts';
import { endOf, hoursOf, hoursText } from './hours.ts';

const typedHours = numbers(hoursText, (hours) => hours, { units: ['h'] });

/** How the cells of a day write and read the end of an entry: as its hours. */
export const hoursCell = memoize((day: string): CellText => {
  const hoursUntil = (tEnd: unknown) => hoursOf({ tStart: day, tEnd: String(tEnd ?? '') });
  return {
    ...typedHours,
    show: (tEnd) => hoursText(hoursUntil(tEnd)),
    // No hours are nothing to type behind: "0.00" with an 8 would be "0.008".
    write: (tEnd) => (hoursUntil(tEnd) ? hoursText(hoursUntil(tEnd)) : ''),
    read(text) {
      const hours = typedHours.read(text);
      return typeof hours === 'number' ? endOf(day, hours) : undefined;
    },
  };
});
