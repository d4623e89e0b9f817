/*
 * Builds the status column, whose cells show pills to read or selects to edit. A row brings its
 * status already folded: one entry or null where its tyres agree, else an array by corner, which
 * the cell spreads over the tyres again. A chosen id passes through `tyreStatusRecord` to
 * `saveTyre`, or to `saveTyres` for a whole set. The statuses on offer come from the grid's
 * context, so they can change while the column stays.
 */
import type { ColDef } from 'ag-grid-community';
import { corners } from '../../domain/corners.ts';
import { compareNaturally } from '../../domain/sorting.ts';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { CellSelect } from '../../ui/grid/editing/CellSelect.tsx';
import { tyreStatusChevronStyle, tyreStatusClassName, tyreStatusStyle } from '../../ui/tyreStatusStyle.ts';
import { TyreStatusPill } from '../colours/TyreStatusPill.tsx';
import type { TyreRecord } from '../fields/tyre-record.ts';
import { type TyreStatusEntry, tyreStatusRecord } from '../fields/tyre-status.ts';
import { AllTyresFrame } from './AllTyresFrame.tsx';
import type { TyreSaving } from './tyre-columns.tsx';
import { placeInTyre } from './tyre-edits.ts';
import type { TyreGridRow } from './tyre-grid-row.ts';
import { CornerBlock, type TyreGridContext } from './tyreCornerColumn.tsx';

type Status = TyreGridRow['status'];
/**
 * Null counts as one status: no tyre of the row has any.
 */
const isOne = (status: Status): status is TyreStatusEntry | null => !Array.isArray(status);

/**
 * One name for a single status, else one for each corner in order; a missing status gives an empty
 * string.
 */
const namesOf = (status: Status): string[] =>
  isOne(status) ? [status?.name ?? ''] : (status as readonly (TyreStatusEntry | null)[]).map((one) => one?.name ?? '');

const noStatuses = 'There are no tyre statuses yet. Add them in Admin > User Enums with the type Tyre Status.';

export interface StatusContext extends TyreGridContext {
  statuses: readonly TyreStatusEntry[];
  /** Why no status can be chosen. */
  statusProblem?: string;
}

/** The lists read the statuses apart from the tyres. */
const withStatus = (tyre: TyreRecord, status: TyreStatusEntry | null) => ({
  ...tyre,
  ...tyreStatusRecord(status?._id),
});

interface TyreStatusSelectProps {
  /**
   * Left out in the select for a whole set, which then has no place of its own and no colour; the
   * frame around it has the colour instead.
   */
  tyre?: TyreRecord;
  status: TyreStatusEntry | null;
  context: StatusContext;
  label: string;
  mixed?: boolean;
  onSave: (statusID: string | null) => void;
}

function TyreStatusSelect({ tyre, status, context, label, mixed, onSave }: TyreStatusSelectProps) {
  // A reason from the context comes before the hint about an empty list. Either one disables the
  // select and becomes its tooltip.
  const { statuses, statusProblem = statuses.length ? undefined : noStatuses } = context;
  const color = tyre ? status?.color : undefined;
  const select = (
    <CellSelect
      place={tyre && placeInTyre(tyre, 'userEnumTyreStatusIDs')}
      value={status?._id}
      shown={mixed ? 'Mixed' : (status?.name ?? '–')}
      options={() => statuses.map(({ _id, name }) => ({ value: _id, label: name }))}
      nullable
      mixed={mixed}
      disabled={!!statusProblem}
      label={label}
      className={tyre && status ? `bg-auto bg-right pl-2 ${tyreStatusClassName(color)}` : undefined}
      style={{ ...tyreStatusStyle(color), ...tyreStatusChevronStyle(color) }}
      onSave={onSave}
    />
  );
  return statusProblem ? <CustomTooltipWrapper content={statusProblem}>{select}</CustomTooltipWrapper> : select;
}

export function tyreStatusEditColumn({ saveTyre, saveTyres }: TyreSaving): ColDef<TyreGridRow> {
  const shown = (status: TyreStatusEntry | null) => status && <TyreStatusPill status={status} />;

  function StatusCell({ data: row, context }: { data?: TyreGridRow; context: StatusContext }) {
    if (!row) return null;
    const { status } = row;
    // A single status holds for each corner, so callers needn't know whether the row's status was
    // folded.
    const statusAt = (corner: number) =>
      isOne(status) ? status : ((status as readonly TyreStatusEntry[])[corner] ?? null);
    // A row without any status stays empty, while among differing corners a missing one gets a
    // dash to fill its place.
    if (!context.isEditable)
      return isOne(status) ? shown(status) : <CornerBlock>{(_, index) => shown(statusAt(index)) ?? '–'}</CornerBlock>;

    // The tyre is handed on with the status shown in it, so that whoever saves can tell which
    // value is replaced.
    const edit = (tyre: TyreRecord, status: TyreStatusEntry | null) => (
      <TyreStatusSelect
        tyre={tyre}
        status={status}
        context={context}
        label={`Status ${tyre.name ?? ''}`}
        onSave={(id) => saveTyre(withStatus(tyre, status), tyreStatusRecord(id))}
      />
    );
    // The status of a single tyre is never an array, so the index has no effect here.
    if (!row.isTyreSet) return edit(row, statusAt(0));
    // Empty corners drop out as empty arrays, but `index` still counts them. If the second corner
    // is empty, the third tyre reads status 2; filtering first would give it status 1.
    const tyres = corners.flatMap((corner, index) => {
      const tyre = row[`tyre${corner}`];
      return tyre ? withStatus(tyre, statusAt(index)) : [];
    });
    return (
      <span className="flex items-center gap-2">
        {saveTyres && tyres.length > 0 && (
          <AllTyresFrame color={isOne(status) ? status?.color : undefined}>
            <TyreStatusSelect
              status={isOne(status) ? status : null}
              context={context}
              mixed={!isOne(status)}
              label={`Status of all tyres ${row.name ?? ''}`}
              onSave={(id) => saveTyres(tyres, tyreStatusRecord(id), 'status')}
            />
          </AllTyresFrame>
        )}
        <CornerBlock hasFields>
          {(corner, index) => {
            const tyre = row[`tyre${corner}`];
            return tyre ? edit(tyre, statusAt(index)) : '–';
          }}
        </CornerBlock>
      </span>
    );
  }

  return {
    colId: 'status',
    headerName: 'Status',
    valueGetter: ({ data }) => data?.status ?? null,
    // Differing corners read like "New / – / Used / New". Different entries with the same name
    // show that name once, and a row without a status gives an empty text, not a dash.
    valueFormatter({ value }: { value?: Status }) {
      const names = namesOf(value ?? null).map((name) => name || '–');
      if (names.length === 1) return names[0] === '–' ? '' : names[0];
      return new Set(names).size > 1 ? names.join(' / ') : names[0];
    },
    // Mixed rows sort by the names of their corners joined in order, and a row without a status as
    // an empty string.
    comparator: (a: Status, b: Status) => compareNaturally(namesOf(a).join(' ').trim(), namesOf(b).join(' ').trim()),
    filter: 'agTextColumnFilter',
    // Names are joined without dashes, so a text filter finds a row by the status of any corner.
    filterValueGetter: ({ data }) =>
      namesOf(data?.status ?? null)
        .join(' ')
        .trim(),
    cellRenderer: StatusCell,
  };
}
