/*
 * Draws the groups, rows and items of one tab in nested sortable lists, where they can be
 * selected, reordered, added and removed. Nothing is stored here: every action goes to the shared
 * edit object, and the changed groups come back as props. Groups are reordered by rewriting the
 * tab at tabIndex, while rows and items are reordered by changing the part that holds them, found
 * by its id. The selection comes down as one id, which a group or an item compares with its own.
 */
import { mergeProps } from '@base-ui/react/merge-props';
import { memo } from 'react';
import { notNullish } from '../../../domain/guards.ts';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { cn } from '../../../ui/cn.ts';
import { fieldColours, fieldFrame } from '../../../ui/fieldLook.tsx';
import { ArrowDown, ArrowUp, Plus, Trash2 } from '../../../ui/icons.ts';
import { type SortableHandle, SortableList } from '../../../ui/SortableList.tsx';
import { useToolTip } from '../../../ui/useToolTip.tsx';
import {
  type LayoutGroup,
  type LayoutItem,
  type LayoutRow,
  type LayoutTab,
  textAlignOf,
} from '../../flex/layout-field.ts';
import { calculateFlexibleSetupSheetWidth } from '../layout-grid.ts';
import type { BlockEditing } from './block-editing.ts';
import { itemsOf } from './layout-parts.ts';

const idOf = ({ _id }: { _id?: string | null }) => _id ?? '';
/**
 * An outline takes up no room, so marking a part does not shift its neighbours.
 */
const marked = 'outline-2 -outline-offset-1 outline-accent';

interface GroupsEditorProps {
  groups: readonly LayoutGroup[];
  /**
   * The position among all tabs of the block, null entries included: a reorder maps over the full
   * list and leaves nulls in place, so that the index still meets the right tab.
   */
  tabIndex: number;
  /**
   * The id of a group or an item; it is undefined when neither is selected.
   */
  selectedID?: string;
  edit: BlockEditing;
}

/** The groups of a tab as the sheet will show them, to be chosen, put in order and added to. */
export const GroupsEditor = ({ groups, tabIndex, selectedID, edit }: GroupsEditorProps) => (
  <>
    <SortableList
      items={groups}
      getId={idOf}
      getName={({ header }, index) => `group ${header || index + 1}`}
      onReorder={(groups) =>
        edit.change((block) => ({
          ...block,
          tabs: (block.tabs ?? []).map((tab, index): LayoutTab | null =>
            index === tabIndex && tab ? { ...tab, groups } : tab,
          ),
        }))
      }
      className="gap-2"
      itemClassName="items-start bg-surface"
      renderItem={(group) => <GroupEditor group={group} selectedID={selectedID} edit={edit} />}
    />
    <Button icon={Plus} condensed className="mt-2 self-start" onClick={edit.addGroup}>
      Add group
    </Button>
  </>
);

/**
 * Shows one group: its header as the button that selects it, its rows, and the buttons that add a
 * row or delete the group.
 */
function GroupEditor({
  group,
  selectedID,
  edit,
}: { group: LayoutGroup } & Pick<GroupsEditorProps, 'selectedID' | 'edit'>) {
  const id = idOf(group);
  // Decides which row is told about the selection. Rows without the selected item get undefined,
  // so their props stay equal and memo can skip them: when the selection goes from row 3 to row 7,
  // it changes this prop for those two only.
  const isIn = (row: LayoutRow) => row.items?.some((item) => item?._id === selectedID);
  // Null rows are dropped before the list sees them, so the numbers in the labels count only real
  // rows, and a reorder stores the rows without the nulls.
  const rows = (group.rows ?? []).filter(notNullish);
  return (
    <section className={cn('border border-transparent', group.header && 'border-line-soft')}>
      <button
        type="button"
        aria-pressed={selectedID === id}
        onClick={() => edit.select({ kind: 'group', id })}
        className={cn(
          'block min-h-6 w-full truncate px-2 text-left text-xs font-semibold text-strong hover:bg-hover',
          !group.header && 'font-normal text-muted italic',
          selectedID === id && marked,
        )}
      >
        {group.header || 'Group without header'}
      </button>
      <SortableList
        items={rows}
        getId={idOf}
        getName={(_, index) => `row ${index + 1}`}
        onReorder={(rows) => edit.changePart<LayoutGroup>(id, { rows })}
        itemClassName="min-h-6 bg-surface gap-0.5"
        renderItem={(row, index) => (
          <RowEditor
            row={row}
            number={index + 1}
            groupID={id}
            selectedID={isIn(row) ? selectedID : undefined}
            edit={edit}
          />
        )}
      />
      <div className="flex gap-1 p-1 pl-6">
        <Button
          icon={Plus}
          condensed
          ghost
          // Right below the row where one works.
          onClick={() => edit.addRow(id, itemsOf(group).find((item) => item._id === selectedID)?._id ?? undefined)}
        >
          Add row
        </Button>
        <Button icon={Trash2} condensed ghost onClick={() => edit.remove(id)}>
          Delete group
        </Button>
      </div>
    </section>
  );
}

interface RowEditorProps {
  row: LayoutRow;
  /**
   * Counts from 1 and is used in the button labels alone. A row that changes places gets a new
   * number and is drawn again.
   */
  number: number;
  /**
   * Needed for moving the row up or down, which takes the group as well; the other actions find
   * the row by its own id.
   */
  groupID: string;
  /**
   * Set only while one of this row's own items is selected.
   */
  selectedID?: string;
  edit: BlockEditing;
}

// A block has up to a hundred of them, and a keystroke changes one.
const RowEditor = memo(function RowEditor({ row, number, groupID, selectedID, edit }: RowEditorProps) {
  // Names the row in each edit call below. For memo to skip a row, edit and the row object must
  // also stay the same between renders, so a change should replace only the row that it concerns.
  const id = idOf(row);
  return (
    <div className="flex items-center gap-1">
      <SortableList
        horizontal
        items={(row.items ?? []).filter(notNullish)}
        getId={idOf}
        getName={({ label, fieldKey }, index) => label || fieldKey || `item ${index + 1}`}
        onReorder={(items) => edit.changePart<LayoutRow>(id, { items })}
        styleOf={calculateFlexibleSetupSheetWidth}
        className="min-h-6 min-w-0 flex-1 gap-1"
        itemClassName="min-h-6 min-w-0 bg-surface"
        renderItem={(item, _, handle) => (
          <ItemButton
            item={item}
            isSelected={item._id === selectedID}
            handle={handle}
            onClick={() => edit.select({ kind: 'item', id: idOf(item) })}
          />
        )}
      />
      <div className="flex shrink-0">
        <IconButton small icon={Plus} label={`Add an item to row ${number}`} onClick={() => edit.addItem(id)} />
        <IconButton small icon={Trash2} label={`Delete row ${number}`} onClick={() => edit.remove(id)} />
        <IconButton
          small
          icon={ArrowUp}
          label={`Move row ${number} up`}
          onClick={() => edit.moveRow(groupID, id, -1)}
        />
        <IconButton
          small
          icon={ArrowDown}
          label={`Move row ${number} down`}
          onClick={() => edit.moveRow(groupID, id, 1)}
        />
      </div>
    </div>
  );
});

interface ItemButtonProps {
  item: LayoutItem;
  isSelected: boolean;
  /**
   * Comes from the sortable list of the row and goes onto the button itself, so the whole item is
   * what one drags, with no separate grip.
   */
  handle: SortableHandle;
  onClick: () => void;
}

/**
 * The ref is taken out because it is set on its own. The remaining handlers are merged with those
 * of the tooltip, since with two plain spreads the later one would replace handlers of the same
 * name. The onClick stands after the merged props and so takes the place of one among them.
 */
function ItemButton({ item, isSelected, handle: { ref, ...keysAndPointer }, onClick }: ItemButtonProps) {
  const isLabel = item.type === 'LABEL';
  // Just the text that belongs to the type: an item that is no LABEL shows its fieldKey even if it
  // has a label. When the text is empty, the aria-label names the gap, and a label also shows a
  // prompt.
  const text = isLabel ? item.label : item.fieldKey;
  // The button cuts long text off, so the tooltip repeats it in full.
  const tip = useToolTip({ content: text });
  return (
    <>
      <button
        type="button"
        aria-pressed={isSelected}
        aria-label={text || (isLabel ? 'Label without text' : 'Field without a key')}
        ref={ref}
        {...mergeProps<'button'>(tip.anchor, keysAndPointer)}
        onClick={onClick}
        style={{
          textAlign: textAlignOf(item) ?? (isLabel ? 'center' : 'left'),
          ...(isLabel ? undefined : fieldColours({ backgroundColour: item.backgroundColor })),
        }}
        className={cn(
          isLabel
            ? 'block h-6 w-full truncate text-xs text-muted hover:text-strong'
            : [fieldFrame(), 'w-full px-1.5 text-xs'],
          isSelected && marked,
        )}
      >
        {isLabel ? text || <i>Add a label...</i> : <span className="min-w-0 flex-1 truncate">{text}</span>}
      </button>
      {tip.toolTip}
    </>
  );
}
