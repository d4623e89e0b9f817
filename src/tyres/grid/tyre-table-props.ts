import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import type { Columns } from '../../ui/grid/columns/column-layout.ts';
import type { SelectionAction } from '../../ui/grid/SelectionBar.tsx';
import type { RowActions } from '../../ui/grid/TableActions.tsx';
import type { TyreViewConfig } from '../colours/view-config.ts';
import type { TyreRecord, TyreSetRecord } from '../fields/tyre-record.ts';
import type { ReportSession } from '../report/writeMileageReport.ts';
import type { TyreGridRow } from './tyre-grid-row.ts';

interface MenuAction {
  title: string;
  onClick: () => void;
}

/** What the screen around the tyre grid gives it. Lists, sets and functions stay the same while nothing changed. */
export interface TyreTableProps {
  /** Under this name the person's columns are kept on the server. */
  table: string;
  /** begins the test ids of the grid's controls */
  testID: string;
  /** Where this machine keeps the filter. Another key is another grid. */
  filterStorageKey: string;
  tyreSets: readonly TyreSetRecord[];
  /** Those that belong to none of the sets. */
  tyres: readonly TyreRecord[];
  /** What may be put into a corner of a set. */
  cornerOptions: readonly TyreRecord[];
  viewConfig: TyreViewConfig;
  mileageUnit: EnumLengthUnit;
  /** The ids of the columns that show until the person chooses others. */
  defaultColumns: ReadonlySet<string>;
  /** The screen's own columns, which stand behind the others. */
  pageColumns?: Columns<TyreGridRow>;
  /** The one name that the column chooser has for all of them. */
  pageColumnsLabel?: string;
  /** The values of those columns. */
  setRowFields?: (set: TyreSetRecord) => object;
  tyreRowFields?: (tyre: TyreRecord) => object;
  setActions?: (set: TyreSetRecord) => RowActions;
  tyreActions?: (tyre: TyreRecord, isInSet: boolean) => RowActions;
  /** Entries of the table menu. */
  actions?: readonly MenuAction[];
  importActions?: readonly MenuAction[];
  selectionActions?: readonly SelectionAction<TyreGridRow>[];
  mileageReport?: { sessions: readonly ReportSession[]; caption: string; fileName: string };
  /** Further values for the cells of the screen's columns. */
  context?: object;
  contestantID: string | null | undefined;
  seasonID?: string | null;
  /** Without one it is the season's pool. */
  eventID?: string | null;
}
