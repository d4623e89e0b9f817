/*
 * Edits a draft of one block in a dialog and hands it over when Save is pressed. useBlockEditing
 * holds the draft, the open tab and the selection; the preview at the left and the fields at the
 * right both read from it and change it through edit. What is selected decides which fields
 * ChosenPart shows: the title of a tab, the header of a group or the editor of an item. Changes to
 * a tab are made here by index, those to groups and items by id through edit.changePart.
 */
import { isEqual } from 'es-toolkit';
import { useMemo } from 'react';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { ColorPicker } from '../../../ui/ColorPicker.tsx';
import { cn } from '../../../ui/cn.ts';
import { DialogShell, dialogWidth } from '../../../ui/dialog/DialogShell.tsx';
import { PlainInput } from '../../../ui/form/PlainInput.tsx';
import { Plus, Trash2, X } from '../../../ui/icons.ts';
import { CarComponentTitle, CarComponentWrapper } from '../../CarComponent.tsx';
import type { LayoutBlock, LayoutGroup, LayoutItem, LayoutTab } from '../../flex/layout-field.ts';
import type { FieldKeyNode } from '../field-keys/buildAvailableTreeViewKeys.ts';
import { groupsOf, useBlockEditing } from './block-editing.ts';
import { ChosenPart } from './ChosenPart.tsx';
import { LayoutItemEditor } from './LayoutItemEditor.tsx';
import { isUntouched, itemsOf, keysIn, newTab } from './layout-parts.ts';
import { TabEditor } from './TabEditor.tsx';

interface EditBlockModalProps {
  block: LayoutBlock;
  /** The rest of the layout. */
  others: readonly LayoutBlock[];
  /** The keys that its items can have. */
  tree: readonly FieldKeyNode[];
  /**
   * Gets the whole edited block. Save calls nothing else, so closing the dialog afterwards is up
   * to the parent.
   */
  onSave: (block: LayoutBlock) => void;
  /**
   * Called by Cancel, by the close button and for the dialog's own close requests; the draft is
   * not handed on.
   */
  onClose: () => void;
}

/** One block of a layout, edited on its own until it is saved: at the left as it will look, beside it the chosen part. */
export function EditBlockModal({ block: stored, others, tree, onSave, onClose }: EditBlockModalProps) {
  // The draft starts from the stored block, which stays as the yardstick for isDirty. That
  // comparison goes by content, so a title that is changed and then typed back leaves the dialog
  // not dirty.
  const { block, tabIndex, selected, row, edit, goOn } = useBlockEditing(stored);
  // Counts the draft and not the stored block, so a key that was just given to an item is included
  // at once, and one that was just removed no longer is, unless another item has it.
  const taken = useMemo(() => keysIn([...others, block]), [others, block]);
  const tabs = (block.tabs ?? []) as LayoutTab[];
  // Undefined when no tab stands at the index, for instance after the last one was deleted; the
  // tab's editor and its title field are then left out.
  const tab = tabs[tabIndex];
  // Groups and items are selected by id, a tab is not. The id also serves as the key of
  // ChosenPart, with a text such as "tab 1" for a tab: a new selection mounts the panel afresh,
  // and only on mounting does it move the focus to its start field.
  const selectedID = selected && 'id' in selected ? selected.id : undefined;
  const groups = groupsOf(block, tabIndex);
  // The same id is looked up among the groups and then among the items of the open tab, so ids
  // must differ between the two. When neither has it, no fields for a group or an item appear.
  const group = groups.find(({ _id }) => _id === selectedID);
  const item = groups.flatMap(itemsOf).find(({ _id }) => _id === selectedID);

  // Merges the change into the tab at the index, so { title } leaves its groups as they are; the
  // other tabs stay the same objects.
  const changeTab = (index: number, change: Partial<LayoutTab>) =>
    edit.change((block) => ({ ...block, tabs: tabs.map((tab, at) => (at === index ? { ...tab, ...change } : tab)) }));
  // Serves both the small cross on a tab, which is offered only while there are several, and the
  // Delete Tab button, which is there for a single tab too.
  const removeTab = (index: number) => {
    edit.change((block) => ({ ...block, tabs: tabs.filter((_, at) => at !== index) }));
    // Keeps the same tab open when one before it goes. With tab 2 open, removing 1 opens 1, where
    // the old tab 2 now stands; removing 3 stays at 2; removing 2 itself opens its left neighbour.
    // With 0 open and removed, the lower bound keeps the index at 0, and the next tab moves into
    // it.
    edit.openTab(Math.max(0, tabIndex - (index <= tabIndex ? 1 : 0)));
  };
  // The fallback is never passed on: without a row, ChosenPart gets neither addItem nor takeBack,
  // the two handlers that use this id.
  const rowID = row?._id ?? '';

  return (
    <DialogShell
      open
      title="Edit Block"
      isDirty={!isEqual(block, stored)}
      onCloseRequest={onClose}
      closeButton={{ onClick: onClose, testId: 'close-modal-button' }}
      testId="edit-block-modal"
      className={cn(dialogWidth('', { fullWidth: true }), 'h-[84vh]')}
      bodyClassName="flex min-h-0 flex-col overflow-hidden p-0"
      footer={
        <>
          <Button primary onClick={() => onSave(block)}>
            Save
          </Button>
          <Button onClick={onClose}>Cancel</Button>
        </>
      }
    >
      <div className="flex shrink-0 flex-wrap gap-x-6 border-b border-line-soft px-4 py-1">
        <ColorPicker
          label="Customize Border Color"
          canBeNullOrUndefined
          currentColor={block.borderColor}
          updateFunction={(colour) => edit.change((block) => ({ ...block, borderColor: colour?.hex ?? null }))}
        />
        <ColorPicker
          label="Customize Background Color"
          canBeNullOrUndefined
          currentColor={block.backgroundColor}
          updateFunction={(colour) => edit.change((block) => ({ ...block, backgroundColor: colour?.hex ?? null }))}
        />
      </div>
      <div className="flex min-h-0 flex-1 max-lg:flex-col">
        <div className="min-h-0 min-w-0 flex-1 overflow-y-auto p-2">
          <div className="min-h-full">
            <CarComponentWrapper borderColor={block.borderColor}>
              <CarComponentTitle
                backgroundColor={block.backgroundColor}
                rightAction={
                  <IconButton
                    icon={Plus}
                    label="Add tab"
                    className="text-inherit"
                    onClick={() => {
                      edit.change((block) => ({ ...block, tabs: [...tabs, newTab()] }));
                      // The length is that of the list before the change, which is the index of
                      // the new tab: with two tabs, the third is at 2.
                      edit.openTab(tabs.length);
                    }}
                  />
                }
              >
                <div className="flex min-w-0 flex-wrap justify-center">
                  {tabs.map(({ title }, index) => (
                    <span key={index} className="flex min-w-0 items-center">
                      <button
                        type="button"
                        aria-pressed={index === tabIndex}
                        onClick={() => edit.openTab(index)}
                        className={cn(
                          'min-h-6 min-w-8 truncate border-b-2 border-transparent px-2',
                          index === tabIndex && 'border-accent',
                        )}
                      >
                        {title?.trim() || '\u00a0'}
                      </button>
                      {tabs.length > 1 && (
                        <IconButton
                          small
                          icon={X}
                          label="Remove tab"
                          className="text-inherit"
                          onClick={() => removeTab(index)}
                        />
                      )}
                    </span>
                  ))}
                </div>
              </CarComponentTitle>
              {tab && (
                <TabEditor
                  block={block}
                  tab={tab}
                  tabIndex={tabIndex}
                  selectedID={selectedID}
                  edit={edit}
                  onChange={(change) => changeTab(tabIndex, change)}
                />
              )}
            </CarComponentWrapper>
          </div>
        </div>
        <ChosenPart
          key={selectedID ?? (selected && `tab ${tabIndex}`)}
          goOn={goOn}
          addItem={row && (() => edit.addItem(rowID))}
          takeBack={row && isUntouched(row) ? () => edit.remove(rowID) : undefined}
        >
          {selected?.kind === 'tab' && tab && (
            <>
              <div data-start>
                <PlainInput
                  label="Title (use space to empty)"
                  isRequired
                  status={tab.title ? 'normal' : 'error'}
                  value={tab.title ?? ''}
                  onChange={(title) => changeTab(tabIndex, { title })}
                />
              </div>
              <Button icon={Trash2} ghost destructive className="self-start" onClick={() => removeTab(tabIndex)}>
                Delete Tab
              </Button>
            </>
          )}
          {group && (
            <div data-start>
              <PlainInput
                label="Group header"
                value={group.header ?? ''}
                onChange={(header) => edit.changePart<LayoutGroup>(selectedID ?? '', { header })}
              />
            </div>
          )}
          {item && (
            <LayoutItemEditor
              item={item}
              tree={tree}
              taken={taken}
              onChange={(change) => edit.changePart<LayoutItem>(selectedID ?? '', change)}
              onDelete={() => edit.remove(selectedID ?? '')}
            />
          )}
          <p className="mt-auto text-xs text-muted">
            {selected
              ? 'Enter goes on to the next item, and behind the last one to a new row.'
              : 'Choose a tab, a group or an item to edit it. Enter adds a group.'}
            {item && ' Ctrl+Enter adds an item to this row.'}
            {row && isUntouched(row) && ' Escape takes the new row back.'}
          </p>
        </ChosenPart>
      </div>
    </DialogShell>
  );
}
