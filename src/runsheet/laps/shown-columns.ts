import { assertUnreachable, notNullish } from '../../domain/guards.ts';
import type { LapTable } from './LapTableContext.ts';
import { kpisOf, type LapColumn, lapColumns } from './lap-columns.tsx';

/** One column on the screen: a sector or a KPI each has its own. */
export interface ShownColumn extends LapColumn {
  width: number;
  key: string;
  field: string;
  place: number;
  label: string;
  /** What a screen reader reads. */
  name: string;
  /** Where it stays while the table scrolls sideways. */
  kept?: { left: number };
}

/** They tell which lap it is. */
const keyFields = new Set(['NLAPRUN', 'NLAPSESSION', 'LAPTIME']);

/** px for a letter of a head, and more for a capital one; around it; and for its icon. */
const LETTER = 5.6;
const CAPITAL = 1.5;
const PADDING = 12;
const ICON = 16;
const WIDEST = 140;

const widthOf = (label: string) => label.length * LETTER + label.replace(/[^A-Z]/g, '').length * CAPITAL;

export function shownColumns(table: Pick<LapTable, 'block' | 'options' | 'sectorCount'>): ShownColumn[] {
  let left = 0;
  return (table.block.lapColumns ?? []).filter(notNullish).flatMap(({ _id, field: given, label }, position) => {
    // A column that nobody has set yet.
    const field = given ?? 'LAPTIME';
    const column = lapColumns[field] ?? assertUnreachable(field as never);
    if (column.isShown && !column.isShown(table as LapTable)) return [];
    return labelsOf(column, field, label || field, table).map((text, place) => {
      const shown = column.icon ? text.replace(column.icon, '').trim() : text;
      const icon = shown === text ? undefined : column.icon;
      const head = widthOf(shown) + PADDING + (icon ? ICON : 0);
      const figures =
        typeof column.width === 'number' ? column.width : column.width({ place, table: table as LapTable });
      const width = Math.max(figures, Math.min(WIDEST, head));
      const kept = keyFields.has(field) ? { left } : undefined;
      if (kept) left += width;
      return {
        ...column,
        key: `${_id ?? position} ${place}`,
        field,
        place,
        label: shown,
        name: text.replaceAll('_', ' ').trim(),
        icon,
        width,
        kept,
      };
    });
  });
}

function labelsOf(
  { spread }: LapColumn,
  field: string,
  label: string,
  { block, sectorCount }: Pick<LapTable, 'block' | 'sectorCount'>,
): string[] {
  if (spread === 'kpis') return kpisOf(block).map((kpi) => kpi.label || kpi.field || '');
  if (!spread) return [label];
  return Array.from({ length: sectorCount }, (_, i) => `${label === field ? 'IP' : label}${i + 1}`);
}
