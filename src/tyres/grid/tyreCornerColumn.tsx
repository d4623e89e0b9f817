import type { ColDef, ICellRendererParams } from 'ag-grid-community';
import type { ReactNode } from 'react';
import { type Corner, corners } from '../../domain/corners.ts';
import type { EditableContext } from '../../ui/grid/editing/EditableGrid.tsx';
import type { TyreViewConfig } from '../colours/view-config.ts';
import type { TyreRecord } from '../fields/tyre-record.ts';
import { cornerFilterOptions } from './corner-filter.ts';
import { cornerTyres, presentTyres, type TyreGridRow, type TyreSetRow } from './tyre-grid-row.ts';

/** What the cells know beside their row. */
export interface TyreGridContext extends EditableContext {
  viewConfig: TyreViewConfig;
}

interface CornerColumn<Value> {
  read: (tyre: TyreRecord) => Value;
  /** How it is shown, where that is more than its text. */
  format?: (value: NonNullable<Value>, context: TyreGridContext) => ReactNode;
  text?: (value: NonNullable<Value>) => string;
  /** Field of one tyre. A corner without a tyre has none, or one of its own. */
  edit?: (tyre: TyreRecord, row: TyreGridRow) => ReactNode;
  editCorner?: (tyre: TyreRecord | null, corner: Corner, row: TyreSetRow) => ReactNode;
  /** One field for all tyres of a set; `mixed` while their values differ. */
  editAll?: (tyres: readonly TyreRecord[], row: TyreSetRow, value: Value | null, mixed: boolean) => ReactNode;
  /** A set whose tyres agree shows one value. */
  collapse?: boolean;
  /** What filters of numbers compare. */
  filterNumber?: (value: NonNullable<Value>) => number;
}

const isEmpty = (value: unknown) => value === null || value === undefined || value === '';

interface CornerBlockProps {
  hasFields?: boolean;
  children: (corner: Corner, index: number) => ReactNode;
}

const block = 'grid min-w-0 flex-1 gap-x-1 gap-y-0.5 py-px leading-[19px]';
const blockOfFields = `${block} grid-cols-2`;
/** The cell cuts them where it is too narrow. Each cut by itself, they take a third longer to scroll. */
const blockOfTexts = `${block} grid-cols-[repeat(2,minmax(max-content,1fr))]`;

/** Two above two, as the tyres stand on the car. */
export const CornerBlock = ({ hasFields, children }: CornerBlockProps) => (
  <span className={hasFields ? blockOfFields : blockOfTexts}>
    {corners.map((corner, index) => (
      <span key={corner} title={corner} className="min-w-0">
        {children(corner, index)}
      </span>
    ))}
  </span>
);

/** A column whose cells show the value of each tyre of a set, or of the one tyre of the row. */
export function tyreCornerColumn<Value>({
  read,
  format,
  text = String,
  edit,
  editCorner,
  editAll,
  collapse,
  filterNumber,
  ...column
}: CornerColumn<Value> & ColDef<TyreGridRow>): ColDef<TyreGridRow> {
  type Shown = Value | null | readonly (Value | null)[];
  const ofCorners = (row: TyreGridRow) => cornerTyres(row).map((tyre) => (tyre ? read(tyre) : null));

  function shownOf(row: TyreGridRow): Shown {
    if (!row.isTyreSet) return read(row);
    if (!collapse) return ofCorners(row);
    const [first = null, ...others] = presentTyres(row).map((tyre) => {
      const value = read(tyre);
      return isEmpty(value) ? null : value;
    });
    return others.every((value) => value === first) ? first : ofCorners(row);
  }
  const textOf = (value: Value | null) => (isEmpty(value) ? '' : text(value as NonNullable<Value>));
  const show = (value: Value | null, context: TyreGridContext) => {
    if (isEmpty(value)) return '–';
    return format ? format(value as NonNullable<Value>, context) : textOf(value);
  };

  function CornerCell({ data: row, value, context }: ICellRendererParams<TyreGridRow, Shown, TyreGridContext>) {
    if (!row) return null;
    if (context.isEditable && (edit || editCorner)) {
      if (!row.isTyreSet) return edit ? edit(row, row) : show(value as Value, context);
      const tyres = presentTyres(row);
      const isMixed = Array.isArray(value);
      return (
        <span className="flex items-center gap-2">
          {tyres.length > 0 && editAll?.(tyres, row, isMixed ? null : (value as Value), isMixed)}
          <CornerBlock hasFields>
            {(corner) => {
              const tyre = row[`tyre${corner}`] ?? null;
              return editCorner ? editCorner(tyre, corner, row) : tyre ? edit?.(tyre, row) : '–';
            }}
          </CornerBlock>
        </span>
      );
    }
    if (!Array.isArray(value)) return show(value as Value, context);
    return <CornerBlock>{(_, index) => show(value[index], context)}</CornerBlock>;
  }

  return {
    ...column,
    valueGetter: ({ data }) => (data ? shownOf(data) : null),
    valueFormatter({ value }: { value?: Shown }) {
      if (!Array.isArray(value)) return textOf(value as Value);
      const texts = value.map((one) => textOf(one) || '–');
      return new Set(texts).size > 1 ? texts.join(' / ') : texts[0];
    },
    cellRenderer: CornerCell,
    sortable: false,
    ...(filterNumber
      ? { type: 'figures', filterParams: { filterOptions: cornerFilterOptions } }
      : { filter: 'agTextColumnFilter' }),
    filterValueGetter({ data }) {
      if (!data) return null;
      if (!filterNumber)
        return ofCorners(data)
          .filter((value) => !isEmpty(value))
          .map(textOf)
          .join(' ');
      return presentTyres(data).map((tyre) => {
        const value = read(tyre);
        return typeof value === 'number' ? filterNumber(value) : null;
      });
    },
  };
}
