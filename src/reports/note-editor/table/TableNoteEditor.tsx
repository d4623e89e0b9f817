/*
 * Shows a table note as a grid of cells, either in its place on the page or in a modal. The text
 * goes into useTableNoteState, which hands back the parsed table, a lasting name for each row and
 * column, and the actions; whatever the grid changes goes through those actions and leaves as a
 * whole new text by onChange. One cell at a time is in use, known by its names, and Tab moves this
 * mark in reading order. The position of the focus is kept in a ref outside the grid, because the
 * grid is mounted anew with another textKey and when it moves into or out of the modal.
 */
import { type KeyboardEvent, type RefObject, useRef, useState } from 'react';
import { IconButton } from '../../../ui/Button.tsx';
import { cn } from '../../../ui/cn.ts';
import { Modal } from '../../../ui/dialog/Modal.tsx';
import { ArrowDown, ArrowLeft, ArrowRight, ArrowUp, EllipsisVertical, Plus, Trash2 } from '../../../ui/icons.ts';
import { Menu, type MenuEntry } from '../../../ui/Menu.tsx';
import { TableNoteCell } from './TableNoteCell.tsx';
import { TableNoteColumnWeightInput } from './TableNoteColumnWeightInput.tsx';
import { DEFAULT_BORDER } from './table-note.ts';
import { useTableNoteState } from './useTableNoteState.ts';

interface TableNoteEditorProps {
  /**
   * The table as JSON. A text that holds no table is shown as the empty default one, and nothing
   * is written until something is changed.
   */
  text: string;
  /** With another one the table begins anew with its text. */
  textKey: string;
  /**
   * Gets the whole table as text again, with each letter typed as well as with each row added.
   */
  onChange: (text: string) => void;
  /**
   * Follows onChange directly when rows or columns come and go. A typed column weight calls it
   * separately, through its input.
   */
  onSave: () => void;
  /** "Balance" */
  name: string;
  isPoppedOut: boolean;
  setPoppedOut: (isPoppedOut: boolean) => void;
}

/** A table whose cells are small Markdown texts. */
export function TableNoteEditor({ isPoppedOut, setPoppedOut, name, textKey, ...table }: TableNoteEditorProps) {
  // Must live here and not in TableGrid, whose own state is lost with each new mounting.
  const place = useRef<Place>(undefined);
  if (!isPoppedOut) return <TableGrid key={textKey} {...table} place={place} />;
  return (
    <Modal
      open
      onClose={() => setPoppedOut(false)}
      label={name}
      showCloseButton
      testid="report-note"
      modalGrowHorizontal
      modalClassNames="h-[80vh] w-[80vw]"
    >
      <TableGrid key={textKey} {...table} place={place} className="max-h-[calc(80vh-96px)]" />
    </Modal>
  );
}

/**
 * Positions and not names: names are random and drawn anew when a grid is mounted, so the old ones
 * would match nothing in the next grid.
 */
interface Place {
  row: number;
  column: number;
  /** Of the table: in another one this place may be another cell. */
  size: string;
}

interface TableGridProps extends Pick<TableNoteEditorProps, 'text' | 'onChange' | 'onSave'> {
  /** Of the cell that has the focus: whoever writes there goes on when a colleague has changed another one. */
  place: RefObject<Place | undefined>;
  className?: string;
}

/**
 * The names are drawn once per mounting and are read by position beside the rows and columns. A
 * text of another shape from outside therefore has to come with another textKey.
 */
function TableGrid({ className, place, ...props }: TableGridProps) {
  const { table, names, actions } = useTableNoteState(props);
  // Only a missing border width falls back to the default; 0 stays 0 and draws no lines. The two
  // grids of marks may be missing, so each cell below has a fallback of its own.
  const { borderWidth = DEFAULT_BORDER, cellBackgrounds, cellTextCentered, columnWeights, rows } = table;
  // Two rows with three columns give "2 3". Being a string, it can be compared with === across two
  // mountings.
  const size = `${rows.length} ${columnWeights.length}`;
  // Runs once per mounting. With size "2 2" before and after, the place of row 1, column 0 becomes
  // the names of the second row and first column; with any other size no cell starts in use.
  const [used, use] = useState<{ row: string; column: string } | undefined>(() => {
    const { current } = place;
    return current?.size === size ? { row: names.rows[current.row], column: names.columns[current.column] } : undefined;
  });
  /** As in any table, Tab goes on to the next cell. At the ends it leaves the table. */
  const goOn = (event: KeyboardEvent) => {
    // Tab keeps its usual meaning on width inputs, menus and buttons. The listener sits in the
    // capture phase, so it runs before the handlers of the editor inside the cell.
    if (event.key !== 'Tab' || !used || !(event.target as HTMLElement).closest('[contenteditable=true], textarea'))
      return;
    // Row by row: in a table of two by two, the cell after the first row's second one is the
    // second row's first one.
    const cells = names.rows.flatMap((row) => names.columns.map((column) => ({ row, column })));
    const now = cells.findIndex(({ row, column }) => row === used.row && column === used.column);
    // Before the first and after the last cell this is undefined, as an index of -1 does not count
    // from the end.
    const next = cells[now + (event.shiftKey ? -1 : 1)];
    // The editor would write a tab.
    event.stopPropagation();
    // The default is not prevented yet, so the browser itself moves the focus on.
    if (!next) return;
    event.preventDefault();
    use(next);
  };
  // Weights 1 and 2 give "minmax(96px, 1fr) minmax(96px, 2fr)": the second column is twice as wide
  // while there is room. Below 96px nothing shrinks further, and the box around scrolls.
  const columns = columnWeights.map((weight) => `minmax(96px, ${weight}fr)`).join(' ');
  return (
    // The room above is for the toolbar of the cell in use.
    <div className="relative border-t border-line-soft pt-(--cell-toolbar) [--cell-toolbar:34px]">
      <span className="absolute top-0 right-2 z-3 flex h-(--cell-toolbar) items-center text-xs text-muted">
        Tab: the next cell
      </span>
      <div className={cn('max-h-[60vh] overflow-auto p-1', className)} onKeyDownCapture={goOn}>
        <div className="grid items-stretch" style={{ gridTemplateColumns: `24px ${columns} 24px` }}>
          <span />
          {columnWeights.map((weight, column) => (
            <div key={names.columns[column]} className="flex items-center justify-center gap-1 pb-1">
              <TableNoteColumnWeightInput
                weight={weight}
                label={`Width of column ${column + 1}`}
                onChange={(weight) => actions.typeWeight(column, weight)}
                onSave={actions.save}
              />
              <LineMenu
                label={`Column ${column + 1}`}
                entries={[
                  {
                    title: 'Delete column',
                    icon: Trash2,
                    disabled: columnWeights.length < 2,
                    // The action keeps the last column by itself, too; the disabled entry shows
                    // this beforehand.
                    onClick: () => actions.deleteColumn(column),
                  },
                  { title: 'Insert column before', icon: ArrowLeft, onClick: () => actions.addColumn(column) },
                  { title: 'Insert column after', icon: ArrowRight, onClick: () => actions.addColumn(column + 1) },
                ]}
              />
            </div>
          ))}
          <IconButton
            icon={Plus}
            label="Add column"
            className="h-full"
            style={{ gridColumn: -2, gridRow: `1 / span ${rows.length + 1}` }}
            onClick={() => actions.addColumn(columnWeights.length)}
          />
          {rows.map((cells, row) => (
            <div key={names.rows[row]} className="contents">
              <span className="flex items-center">
                <LineMenu
                  label={`Row ${row + 1}`}
                  entries={[
                    {
                      title: 'Delete row',
                      icon: Trash2,
                      disabled: rows.length < 2,
                      // The name at this position goes together with the row, so the rows below
                      // keep their keys and are not mounted anew.
                      onClick: () => actions.deleteRow(row),
                    },
                    { title: 'Insert row before', icon: ArrowUp, onClick: () => actions.addRow(row) },
                    { title: 'Insert row after', icon: ArrowDown, onClick: () => actions.addRow(row + 1) },
                  ]}
                />
              </span>
              {cells.map((text, column) => (
                // biome-ignore lint/a11y/noStaticElementInteractions: watches the focus of the cell inside
                <div
                  key={names.columns[column]}
                  className="min-w-0 border-line"
                  onFocus={() => {
                    // React lets focus events bubble, so this hears of whatever takes the focus
                    // inside the cell. A ref is enough, as nothing on the screen depends on it.
                    place.current = { row, column, size };
                  }}
                  onBlur={({ currentTarget }) => {
                    // It keeps the focus while another window has it.
                    if (!currentTarget.contains(document.activeElement)) place.current = undefined;
                  }}
                  // Neighbours share a line.
                  style={{ borderWidth, marginTop: row ? -borderWidth : 0, marginLeft: column ? -borderWidth : 0 }}
                >
                  <TableNoteCell
                    row={names.rows[row]}
                    column={names.columns[column]}
                    text={text}
                    colour={cellBackgrounds?.[row][column] ?? null}
                    isCentred={cellTextCentered?.[row][column] ?? false}
                    name={`Row ${row + 1}, column ${column + 1}`}
                    isInUse={used?.row === names.rows[row] && used.column === names.columns[column]}
                    use={use}
                    actions={actions}
                  />
                </div>
              ))}
            </div>
          ))}
          <IconButton
            icon={Plus}
            label="Add row"
            className="w-full"
            style={{ gridColumn: '1 / -1' }}
            onClick={() => actions.addRow(rows.length)}
          />
        </div>
      </div>
    </div>
  );
}

/**
 * Entries are built with each drawing, so their positions and disabled states fit the table on the
 * screen.
 */
const LineMenu = ({ label, entries }: { label: string; entries: MenuEntry[] }) => (
  <Menu align="start" trigger={<IconButton icon={EllipsisVertical} label={label} />} entries={entries} />
);
