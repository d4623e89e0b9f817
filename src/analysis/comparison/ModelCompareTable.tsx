/*
 * Draws the comparison as one table: a fixed column of tree labels on the left and one column for
 * each run. The rows arrive already flattened, so nesting shows only as indentation, and folding
 * is reported upwards through toggle and toggleAll rather than kept here. The table is memoised by
 * reference and its rows by content, so that a change in a few values redraws only their rows.
 */
import { isEqual } from 'es-toolkit';
import { memo } from 'react';
import { getTrackingHighlightStyle } from '../../domain/colours.ts';
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { Empty } from '../../ui/Empty.tsx';
import { FoldButton } from '../../ui/FoldButton.tsx';
import { WideTable } from '../../ui/grid/WideTable.tsx';
import { ChevronsDownUp, ChevronsUpDown, Copy } from '../../ui/icons.ts';
import type { CompareTreeRow } from './compare-tree.ts';
import type { RunHead } from './ModelCompareTreePanel.tsx';

/**
 * Gets the state the node should have next, not the one it has now.
 */
type Toggle = (path: string, isOpen: boolean) => void;

type TableProps = {
  /**
   * Compared by reference, as are the rows, so the caller has to pass the same array while its
   * content is equal. Its length also sets how many columns a foldable row spans.
   */
  heads: readonly RunHead[];
  /**
   * Path and label together make the React key, so no two rows may share both.
   */
  rows: readonly CompareTreeRow[];
  toggle: Toggle;
  toggleAll: (isOpen: boolean) => void;
  /** Asks into which setups the values of this run are copied. */
  copy: (runSheetID: string) => void;
};

/**
 * Header cells stick while the body scrolls beneath them, so they need a ground of their own. The
 * table keeps its borders separate, because collapsed ones would not travel with sticky cells.
 */
const head = 'border-r border-b border-line bg-surface px-2 py-1 text-left font-normal';

/** The labels of the tree, and a column for each run. */
export const ModelCompareTable = memo(function ModelCompareTable({ heads, rows, toggle, toggleAll, copy }: TableProps) {
  return (
    <WideTable className="min-h-0 flex-1 overflow-auto data-wide:max-h-none">
      <table className="w-max border-separate border-spacing-0">
        <thead className="sticky top-0 z-2">
          <tr>
            <th className={cn(head, 'sticky left-0 z-1 align-bottom')}>
              <IconButton icon={ChevronsDownUp} label="collapse all" onClick={() => toggleAll(false)} />
              <IconButton icon={ChevronsUpDown} label="expand all" onClick={() => toggleAll(true)} />
            </th>
            {heads.map(({ id, event, name }) => (
              <th key={id} scope="col" className={head}>
                <span className="block text-xs text-muted">{event}</span>
                <span className="flex items-center gap-1 font-medium whitespace-nowrap text-strong">
                  {name}
                  <IconButton
                    icon={Copy}
                    label={`Copy the setup data of ${name}`}
                    toolTip="Copy the setup data into other setups"
                    onClick={() => copy(id)}
                  />
                </span>
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((row, index) => (
            <ModelCompareTreeRow
              key={`${row.path} ${row.label}`}
              row={row}
              isShaded={index % 2 === 1}
              runs={heads.length}
              toggle={toggle}
            />
          ))}
        </tbody>
      </table>
      {rows.length === 0 && (
        <Empty text={heads.length > 1 ? 'No differences between these runs' : 'Select another run to compare with.'} />
      )}
    </WideTable>
  );
});

/** px by which a level stands in from the one above it */
const STEP = 12;

/**
 * The shading comes as a boolean rather than an index, so a row that shifts by two places still
 * has equal props. The number of runs serves only the colSpan.
 */
type RowProps = { row: CompareTreeRow; isShaded: boolean; runs: number; toggle: Toggle };

/**
 * The deep comparison skips rows that were rebuilt with equal content. Functions are still
 * compared by identity, so toggle has to be stable or every row redraws.
 */
const ModelCompareTreeRow = memo(function ModelCompareTreeRow({ row, isShaded, runs, toggle }: RowProps) {
  // isOpen has three states: undefined marks a row without a fold button, true or false one that
  // folds. A foldable row gets a blank cell across all runs, so any cells of its own would land
  // beyond the last column. At depth 2 the label is padded by 8 + 12 * 2 = 32 px.
  const { label, path, depth, isOpen, cells } = row;
  // The sticky label repeats the ground of its row, or values scrolled sideways would show through
  // it.
  const ground = isShaded ? 'bg-surface' : 'bg-page';
  return (
    <tr className={ground}>
      <th
        scope="row"
        className={cn('sticky left-0 z-1 border-r border-line px-2 text-left font-normal whitespace-nowrap', ground)}
        style={{ paddingLeft: 8 + STEP * depth }}
      >
        {isOpen === undefined ? (
          label
        ) : (
          <FoldButton isOpen={isOpen} setOpen={(open) => toggle(path, open)} className="h-6 font-medium text-strong">
            {label}
          </FoldButton>
        )}
      </th>
      {isOpen !== undefined && <td colSpan={runs} />}
      {cells.map(({ text, isDifferent }, index) => (
        <td
          key={index}
          data-different={isDifferent || undefined}
          style={getTrackingHighlightStyle(isDifferent ? 'change' : undefined)}
          className={cn(
            'h-6 max-w-80 border-r border-line-soft px-2 text-right wrap-anywhere tabular-nums',
            isDifferent && 'font-semibold',
          )}
        >
          {text}
        </td>
      ))}
    </tr>
  );
}, isEqual);
