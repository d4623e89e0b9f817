import type { CellClassParams, ColDef, ICellRendererParams } from 'ag-grid-community';
import { getTrackingHighlightStyle } from '../../domain/colours.ts';
import type { LimitState } from '../../domain/limits.ts';
import { Spinner } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { DropDownIcon } from '../../ui/DropDownIcon.tsx';
import type { CompositionRow } from './composition-rows.ts';

/** px */
const INDENT = 18;
const CHEVRON = 22;

/** The first column of the tree: how deep a line is, and whether it is open. */
export function CompositionNameCell({ row }: { row: CompositionRow }) {
  const { kind, name, depth, hasChildren, isExpanded, isLoading } = row;
  const indent = { paddingLeft: depth * INDENT };
  if (kind === 'part') return <span style={{ paddingLeft: (depth + 1) * INDENT + 4 }}>{name}</span>;
  const text = <span className={cn('truncate font-semibold', kind === 'partsGroup' && 'italic')}>{name}</span>;
  if (!hasChildren)
    return (
      <span style={{ paddingLeft: depth * INDENT + CHEVRON }} className="flex">
        {text}
      </span>
    );
  return (
    // The cell itself opens it, wherever it is clicked.
    <button
      type="button"
      aria-expanded={isExpanded}
      style={indent}
      className="flex w-full items-center gap-1 text-left"
      data-testid={`${name}-expand`}
    >
      {/* In the colour of its text, on the ground that says how its parts are. */}
      <DropDownIcon opened={isExpanded} className="text-inherit" />
      {isLoading && <Spinner />}
      {text}
    </button>
  );
}

type Params = CellClassParams<CompositionRow>;

/** The grid only draws: the order of the tree is made elsewhere. */
const column = (
  field: keyof CompositionRow,
  headerName: string,
  more: ColDef<CompositionRow>,
): ColDef<CompositionRow> => ({
  field: field as never,
  headerName,
  sortable: true,
  unSortIcon: true,
  filter: false,
  comparator: () => 0,
  ...more,
});

/** The grid keeps colours that the next value doesn't name. */
const colours = (state: LimitState) => getTrackingHighlightStyle(state) ?? { backgroundColor: '', color: '' };

/** Their names take two lines, so that the part's own name has the room that it needs. */
const mileage = { width: 96, wrapHeaderText: true, cellClass: 'text-right tabular-nums' } as const;

export const compositionColumns: ColDef<CompositionRow>[] = [
  column('name', 'Name', {
    flex: 2,
    minWidth: 200,
    // More than the name is shown here.
    valueGetter: ({ data }) => data,
    valueFormatter: ({ data }) => data?.name ?? '',
    equals: (a, b) => a === b,
    cellRenderer: ({ data }: ICellRendererParams<CompositionRow>) => data && <CompositionNameCell row={data} />,
    cellStyle: ({ data }: Params) => colours(data?.nameHighlight),
  }),
  column('specName', 'Specification', { flex: 1, minWidth: 116 }),
  column('readingLocation', 'Location', { width: 152 }),
  column('currentMileage', 'Total Mileage', {
    ...mileage,
    cellStyle: ({ data }: Params) => colours(data?.currentMileageHighlight),
  }),
  column('referenceMileage', 'Run-End Mileage', {
    ...mileage,
    cellStyle: ({ data }: Params) => colours(data?.referenceMileageHighlight),
  }),
  column('mileageToWarning', 'Mileage to Warning', mileage),
  column('mileageToCritical', 'Mileage to Critical', mileage),
];
