import { isEqual } from 'es-toolkit';
import { memo } from 'react';
import { getContrastYIQ, getTrackingHighlightStyle } from '../../domain/colours.ts';
import { cn } from '../../ui/cn.ts';
import type { CellEntry } from './comparison-tables.ts';
import type { SetupOverviewTableRow } from './setup-overview-config.ts';

type ItemProps = { entries: readonly CellEntry[]; row: SetupOverviewTableRow };

const texts: (string | undefined)[] = ['STRING', 'TIME', undefined];

/** Numbers stay on one line; what is written, or says in words why there is no number, may take several. */
const mayWrap = (label: string, unitType?: string) =>
  texts.includes(unitType) || (label !== '-' && Number.isNaN(Number.parseFloat(label)));

/** What a row of the settings shows of one run. */
export const SetupOverviewTableItem = memo(function SetupOverviewTableItem({ entries, row }: ItemProps) {
  const { background, elements, textAlign } = row;
  const wraps = entries.map(({ label }, index) => mayWrap(label, elements[index]?.unitType.type));
  return (
    <td
      style={background ? { background, color: getContrastYIQ(background, 'soft') } : undefined}
      // As high as its row, so that a mark fills it.
      className={cn('h-px border-r border-b border-line-soft p-0', textAlign)}
    >
      <div
        className={cn(
          'grid h-full auto-cols-fr grid-flow-col',
          // In a narrow panel four corners stand as on the car. A column that is wider than the panel is always cut.
          entries.length > 2 && '@max-md:grid-flow-row @max-md:grid-cols-2',
          wraps.includes(true) && 'max-w-60 @max-md:max-w-28',
        )}
      >
        {entries.map(({ label, highlight }, index) => (
          <span
            key={index}
            data-highlight={highlight}
            style={getTrackingHighlightStyle(highlight)}
            className={cn(
              'grid content-center px-2 py-1 tabular-nums',
              highlight && 'font-semibold',
              wraps[index] ? 'wrap-anywhere' : 'whitespace-nowrap',
            )}
          >
            {label}
            {highlight && <span className="sr-only">{` (${highlight})`}</span>}
          </span>
        ))}
      </div>
    </td>
  );
}, isEqual);
