import {
  AllCommunityModule,
  type AutoSizeStrategy,
  type ColDef,
  type ColGroupDef,
  type ColumnGroupOpenedEvent,
  type CsvExportParams,
  type FirstDataRenderedEvent,
  type GetRowIdParams,
  type GridApi,
  ModuleRegistry,
  type PostSortRowsParams,
  SELECTION_COLUMN_ID,
} from 'ag-grid-community';
import { AgGridReact, type AgGridReactProps } from 'ag-grid-react';
import {
  type ReactNode,
  type Ref,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { formulaText } from '../../domain/formula-text.ts';
import { isTest } from '../../frame/base/settings.ts';
import { addingHint } from '../addingHint.ts';
import { Button } from '../Button.tsx';
import { cn } from '../cn.ts';
import { useClock } from '../domain/useClock.ts';
import { barFields } from '../fieldLook.tsx';
import { type LucideIcon, Menu as MenuIcon } from '../icons.ts';
import { Menu } from '../Menu.tsx';
import { showCutText } from '../showCutText.ts';
import { isKeyOfCellContent } from './cellKeys.ts';
import { coverGridColumns } from './coverGridColumns.ts';
import { EmptyWords, emptyOverlay } from './EmptyGrid.tsx';
import type { ExpandContext } from './Expand.tsx';
import { type ContextMenuAction, GridContextMenu } from './GridContextMenu.tsx';
import { columnTypes, dataTypeDefinitions, standardColDef } from './grid-defaults.ts';
import { gridTheme, narrowGridTheme } from './grid-theme.ts';
import { keepKeyColumn, pinKeyColumn } from './keepKeyColumn.ts';
import { keepGroupsTogether } from './row-groups.ts';
import { useGridOnPaper } from './useGridOnPaper.ts';
import { useListPlace } from './useListPlace.ts';
import { rowIdOf, useRowDrop } from './useRowDrop.ts';
import { useRowFocus } from './useRowFocus.ts';

export { SELECTION_COLUMN_ID };

ModuleRegistry.registerModules([AllCommunityModule]);

interface MenuAction {
  /** also the entry's identity in its menu */
  title: string;
  icon?: LucideIcon;
  onClick: () => void;
}

interface AddButton {
  text: string;
  icon?: LucideIcon;
  onClick: () => void;
  toolTip?: string;
  className?: string;
}

interface AddMenu {
  title: string;
  icon?: LucideIcon;
  /** Why it can't be opened. */
  obstacle?: string;
  actions: MenuAction[];
}

export interface TableProps<Row> extends AgGridReactProps<Row> {
  ref?: Ref<AgGridReact<Row>>;
  tableTitle?: string;
  tableTitleStyle?: string;
  /** shown after the heading */
  element?: ReactNode;
  /** shown first in the right-hand group */
  buttonGroupElement?: ReactNode;
  addButton?: AddButton | AddButton[];
  addButtons?: AddMenu[];
  /** first entries of the table menu */
  actions?: MenuAction[];
  hideMenuButton?: boolean;
  contextMenuActions?: ContextMenuAction<Row>[];
  /** Stores a record that was dropped onto the grid. Its row goes again when this fails or gives false. */
  onRowDrop?: (record: Row) => unknown;
  /** What to do while there are no rows. A list with a button that adds says so by itself. */
  emptyHint?: string;
  /** no sizing of the columns to their content */
  preventResize?: boolean;
  narrowGrid?: boolean;
  tableTestID?: string;
  /** Which list of its page it is, if people who come back from a record go on where they were. */
  keptAs?: string;
}

/** Sizes nothing itself, but hides the columns until the first rows are here and `sizeToContent` has run: nothing jumps. */
const showWhenSized: AutoSizeStrategy = { type: 'fitCellContents', colIds: [] };

/** In test mode every row and column is in the page at once. */
const testOptions = isTest && {
  paginationAutoPageSize: false,
  paginationPageSize: Number.MAX_SAFE_INTEGER,
  viewportRowModelPageSize: Number.MAX_SAFE_INTEGER,
  suppressColumnVirtualisation: true,
  suppressRowVirtualisation: true,
};

/** In place of the grid's own one, whose "Loading..." a screen reader still finds when the rows are here. */
const loadingOverlay = `<span role="status" class="ag-overlay-loading-center flex items-center gap-2">
  <span class="size-4 animate-spin rounded-full border-2 border-line border-t-muted"></span>Loading...
</span>`;

/** What people have typed stays a text in a spreadsheet. */
const csvExport: CsvExportParams = {
  processCellCallback({ formatValue, value }) {
    const text = formatValue(value);
    return formulaText.test(text) ? `'${text}` : text;
  },
};

const getRowId = ({ data }: GetRowIdParams) => rowIdOf(data);

const sortWithinGroups = ({ nodes, api, context }: PostSortRowsParams) =>
  keepGroupsTogether(nodes, (rowNode) => !!api.getGridOption('isFullWidthRow')?.({ rowNode, api, context }));

const list = <Item,>(items: Item | Item[] = []) => (Array.isArray(items) ? items : [items]);

/**
 * A record list: a title bar and below it the grid, which takes the rest of the height. Takes every option of the grid.
 * Keep `columnDefs`, `context` and `rowData` the same objects while nothing changed, or the grid draws all again.
 */
export function Table<Row>({
  ref,
  tableTitle,
  tableTitleStyle,
  element,
  buttonGroupElement,
  addButton,
  addButtons,
  actions = [],
  hideMenuButton,
  contextMenuActions,
  onRowDrop,
  preventResize,
  narrowGrid,
  tableTestID,
  keptAs,
  onFirstDataRendered,
  defaultColDef,
  columnDefs,
  overlayNoRowsTemplate: emptyText,
  emptyHint = addingHint(list(addButton)[0]?.text ?? addButtons?.[0]?.title),
  ...gridOptions
}: TableProps<Row>) {
  const grid = useRef<AgGridReact<Row>>(null);
  useImperativeHandle(ref, () => grid.current as AgGridReact<Row>);
  const [getApi] = useState(() => () => grid.current?.api);
  const rowFocus = useRowFocus(getApi);
  const drop = useRowDrop(getApi, onRowDrop);
  const area = useRef<HTMLDivElement>(null);
  useGridOnPaper(getApi, area);
  const goOn = useListPlace(area, keptAs);

  const columnDefaults = useMemo(
    () => ({ ...standardColDef, suppressKeyboardEvent: isKeyOfCellContent, ...defaultColDef }),
    [defaultColDef],
  );
  const [room, setRoom] = useState<number>();
  useLayoutEffect(() => setRoom(area.current?.clientWidth ?? 0), []);
  const columns = useMemo(() => pinKeyColumn(columnDefs?.map(withRoom), room ?? 0), [columnDefs, room]);
  const emptyWords = useMemo(() => ({ text: emptyText, hint: emptyHint }), [emptyText, emptyHint]);
  const ownOptions: AgGridReactProps<Row> = {
    overlayComponentSelector: emptyOverlay,
    overlayLoadingTemplate: loadingOverlay,
    theme: narrowGrid ? narrowGridTheme : gridTheme,
    animateRows: true,
    defaultColDef: columnDefaults,
    columnTypes,
    dataTypeDefinitions,
    // What was typed wrong stays in its cell, with the reason.
    invalidEditValueMode: 'block',
    enableCellTextSelection: hasRenderer(columns),
    defaultCsvExportParams: csvExport,
    headerHeight: 25,
    suppressScrollOnNewData: true,
    autoSizeStrategy: preventResize ? undefined : showWhenSized,
    onColumnGroupOpened: preventResize ? undefined : sizeOpenedGroups,
  };
  if (onRowDrop) ownOptions.getRowId = getRowId;
  const { context } = gridOptions;
  const { expandedIDs } = (context ?? {}) as Partial<ExpandContext>;
  if (expandedIDs) ownOptions.postSortRows = sortWithinGroups;
  useEffect(() => {
    // Cells read the context, but the grid doesn't draw them again for a new one.
    if (context) grid.current?.api?.refreshCells({ force: true });
  }, [context]);
  const clock = useClock();
  const drawn = useRef({ columns, clock });
  useEffect(() => {
    // Nor for columns that write the same values in another way, and on another clock all times read otherwise.
    const isSame = drawn.current.columns === columns && drawn.current.clock === clock;
    if (!isSame) grid.current?.api?.refreshCells({ force: true });
    drawn.current = { columns, clock };
  }, [columns, clock]);
  useEffect(() => {
    // The owner's filter lets the rows of open groups pass.
    if (expandedIDs) grid.current?.api?.onFilterChanged();
  }, [expandedIDs]);

  const firstDataRendered = (event: FirstDataRenderedEvent<Row>) => {
    if (!preventResize) {
      sizeToContent(event.api);
      keepKeyColumn(event.api, area.current?.clientWidth ?? 0);
    }
    coverGridColumns(event.api, area.current);
    goOn();
    onFirstDataRendered?.(event);
  };

  const fits = [
    { title: 'Fit all columns to data', onClick: () => getApi()?.autoSizeAllColumns() },
    { title: 'Fit all columns to screen', onClick: () => getApi()?.sizeColumnsToFit() },
  ];
  const menuActions = [...actions, ...(preventResize ? [] : fits)];

  const gridArea = (
    <div
      ref={area}
      className={cn(
        'min-h-0 flex-1 [&_.ag-grid-viewport]:isolate [&_.ag-grid-viewport]:bg-page',
        !ownOptions.enableCellTextSelection && '[&_.ag-cell]:select-text',
      )}
      data-testid={tableTitle && `${tableTitle}-table`}
      onPointerOver={showCutText}
      {...rowFocus.area}
      {...drop}
    >
      {room !== undefined && (
        <AgGridReact<Row>
          ref={grid}
          {...ownOptions}
          {...gridOptions}
          columnDefs={columns}
          {...testOptions}
          onFirstDataRendered={firstDataRendered}
          onRowDataUpdated={(event) => {
            rowFocus.rowsChanged();
            gridOptions.onRowDataUpdated?.(event);
          }}
          onGridSizeChanged={(event) => {
            keepKeyColumn(event.api, event.clientWidth);
            gridOptions.onGridSizeChanged?.(event);
          }}
        />
      )}
    </div>
  );

  const gridWithWords = <EmptyWords value={emptyWords}>{gridArea}</EmptyWords>;

  return (
    <div className="flex h-full flex-col" data-testid={tableTestID}>
      <div className={cn(barFields, 'flex flex-wrap items-center gap-2 pb-2 not-has-[>:not(:empty)]:hidden')}>
        {tableTitle && <h2 className={cn('mr-2 text-md font-semibold text-strong', tableTitleStyle)}>{tableTitle}</h2>}
        {element}
        <div className="ml-auto flex flex-wrap items-center gap-2 empty:hidden">
          {buttonGroupElement}
          {list(addButton).map(({ text, ...button }) => (
            <Button key={text} aria-label={text} testId={`${text}-button`} {...button}>
              {text}
            </Button>
          ))}
          {addButtons?.map(({ title, icon, obstacle, actions: entries }) => (
            <Menu
              key={title}
              trigger={
                <Button icon={icon} disabled={!!obstacle} toolTip={obstacle}>
                  {title}
                </Button>
              }
              entries={entries}
            />
          ))}
          {!hideMenuButton && menuActions.length > 0 && (
            <Menu
              trigger={
                <Button icon={MenuIcon} aria-label="Table menu" testId="table-settings-menu" className="px-1.5" />
              }
              entries={menuActions}
            />
          )}
        </div>
      </div>
      {contextMenuActions ? (
        <GridContextMenu actions={contextMenuActions} getSelectedRows={() => getApi()?.getSelectedRows() ?? []}>
          {gridWithWords}
        </GridContextMenu>
      ) : (
        gridWithWords
      )}
    </div>
  );
}

/** Flexible columns share a narrow window only as far as they can still be read; from there on the grid scrolls. */
const withRoom = <Definition extends ColDef | ColGroupDef>(column: Definition, index: number): Definition =>
  'flex' in column && column.flex && !column.minWidth ? { ...column, minWidth: index === 0 ? 144 : 110 } : column;

/** Cells that hold nothing but a text need no element around it, which takes a third of the time to draw them. */
const hasRenderer = (columns: readonly (ColDef | ColGroupDef)[] = []): boolean =>
  columns.some((column) => ('children' in column ? hasRenderer(column.children) : !!column.cellRenderer));

/** Flexible columns keep the rest of the width, and the actions at the right end their own. */
function sizeToContent(api: GridApi) {
  const columns = api.getAllDisplayedColumns().filter((column) => !column.getFlex() && column.getPinned() !== 'right');
  api.autoSizeColumns({ colIds: columns.map((column) => column.getColId()), scaleUpToFitGridWidth: true });
}

const sizeOpenedGroups = ({ api, columnGroups }: ColumnGroupOpenedEvent) =>
  api.autoSizeColumns(columnGroups.flatMap((group) => group.getLeafColumns()));
