/*
 * Edits one run sheet style in a draft held by the component, which reaches the server when Save
 * is pressed. The name field, lap labels, block grid, settings dialog and file import all change
 * that draft through one merging setter, and the preview beside the grid draws its blocks. Saving
 * turns the draft into a record, passes it through the whole-save hook and then adds or updates
 * the style, after which the page is left. The draft as it was at the start is kept unchanged, as
 * the measure of what is unsaved.
 */
import { isEqual } from 'es-toolkit';
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { fetcher } from '../../api/fetcher.ts';
import { useAddRunSheetStyleMutation } from '../../api/generated/operations/AddRunSheetStyle.ts';
import { GetRunSheetStyleDocument } from '../../api/generated/operations/GetRunSheetStyle.ts';
import { useUpdateRunSheetStyleMutation } from '../../api/generated/operations/UpdateRunSheetStyle.ts';
import type { LapFlagLabelsInput } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { DesignerProps } from '../../records/designerPage.tsx';
import { useWholeSave } from '../../records/useWholeSave.tsx';
import { Button, IconButton } from '../../ui/Button.tsx';
import { arranged } from '../../ui/block-grid/arrange-blocks.ts';
import { BlockGrid } from '../../ui/block-grid/BlockGrid.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { FormFooter } from '../../ui/form/FormFooter.tsx';
import { HeldFields } from '../../ui/form/HeldFields.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { Download, Upload } from '../../ui/icons.ts';
import { PageTitleHeader } from '../../ui/PageTitleHeader.tsx';
import { useUnsavedChanges } from '../../ui/unsaved.ts';
import { ImportFromFileButton } from '../../ui/upload/ImportFromFileButton.tsx';
import { useGoBack } from '../../ui/useGoBack.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { type RunSheetStyle, type RunSheetStyleBlock, toRunSheetStyleBlocksInput } from '../blocks/run-sheet-style.ts';
import { LapFlagLabelsFields } from './LapFlagLabelsFields.tsx';
import { RunSheetStylePreview } from './RunSheetStylePreview.tsx';
import { BlockSettingsDialog } from './settings/BlockSettingsDialog.tsx';
import { labelOfBlock, runSheetStyleBlockTemplates, withIDs, withNewBlock } from './style-blocks.ts';
import { readStyleFile, saveStyleFile } from './style-file.ts';

interface StyleDraft {
  name: string;
  lapFlags: LapFlagLabelsInput;
  blocks: readonly RunSheetStyleBlock[];
}

/**
 * Without a style the name is empty and there are no labels. Blocks pass through `withIDs` and
 * then `arranged`, as those of an imported file do, so that both ways into the draft give blocks
 * of the same form.
 */
const draftOf = (style?: RunSheetStyle): StyleDraft => ({
  name: style?.name ?? '',
  lapFlags: style?.lapFlags ?? {},
  blocks: arranged(withIDs(style?.blocks)),
});

/** As the server takes it. */
const recordOf = ({ name, lapFlags, blocks }: StyleDraft | RunSheetStyle) => ({
  name,
  lapFlags: lapFlags ?? {},
  blocks: toRunSheetStyleBlocksInput(blocks ?? []),
});

/**
 * Goes through `recordOf` just as the `known` record below does, so that both have the same shape.
 * A style that is not there is passed on as the empty answer instead of being converted.
 */
const readRecord = (id: string) =>
  fetcher(GetRunSheetStyleDocument, { id })().then(({ runSheetStyle }) => runSheetStyle && recordOf(runSheetStyle));

const nameOfCopy = (name: string) => `Copy of "${name}"`;

/** A run sheet style is edited as a whole and saved as a whole. */
export function RunSheetStyleEditor({ stored, isCopy }: DesignerProps<RunSheetStyle>) {
  // A copy has no edited ID although `stored` holds the style it is made from. That makes saving
  // add a new style and leaves the first one alone.
  const editedID = isCopy ? undefined : stored?._id;
  // The initializer runs once, so a later `stored`, after a refetch for instance, replaces neither
  // the draft nor what it is compared with.
  const [start] = useState(() => draftOf(stored));
  const [draft, setDraft] = useState(start);
  // Until the name field is touched, a copy shows a name made from the draft's: "GT" appears as
  // Copy of "GT", while `draft.name` is still "GT".
  const [isNameTyped, setNameTyped] = useState(!isCopy);
  const [isNameMissing, setNameMissing] = useState(false);
  const [openBlock, setOpenBlock] = useState<RunSheetStyleBlock>();
  const name = isNameTyped ? draft.name : nameOfCopy(draft.name);
  // Compared by content, so a block that is moved and then put back no longer counts as a change.
  // This covers the blocks alone; the check two lines below also takes in the name and the labels.
  const hasNewBlocks = !isEqual(draft.blocks, start.blocks);
  const goBack = useGoBack();
  // It compares the draft and not the name on display, so a copy that nobody has touched has
  // nothing unsaved.
  const forgetChanges = useUnsavedChanges(!isEqual(draft, start));

  const add = useWrite({
    useMutation: useAddRunSheetStyleMutation,
    done: 'Runsheet style created!',
    failed: 'Unable to create run sheet style!',
    refresh: ['GetRunSheetStyleList'],
  });
  const update = useWrite({
    useMutation: useUpdateRunSheetStyleMutation,
    done: 'All changes saved!',
    failed: 'Error saving run sheet style',
    refresh: ['GetRunSheetStyle', 'GetRunSheetStyleList'],
  });
  // `known` is set when an existing style is edited. A new style or a copy has no record that the
  // save would replace.
  const { save, isSaving, question } = useWholeSave({
    what: 'run sheet style',
    known: editedID && stored ? recordOf(stored) : undefined,
    read: () => readRecord(editedID ?? ''),
  });

  // Merges into the state of that moment, so two changes made before the next render both last.
  const change = (values: Partial<StyleDraft>) => setDraft((now) => ({ ...now, ...values }));
  const changeBlocks = (blocks: readonly RunSheetStyleBlock[]) => change({ blocks });

  const columns = useRef<HTMLDivElement>(null);
  function addBlock(template: (typeof runSheetStyleBlockTemplates)[number]['block']) {
    // The new block must be in the DOM before the loop below reads `scrollHeight`. With an
    // ordinary update the columns would scroll to the old end and stop short of the block.
    flushSync(() => changeBlocks(withNewBlock(draft.blocks, template)));
    // It stands below all others, here and in the preview.
    for (const column of columns.current?.children ?? []) column.scrollTop = column.scrollHeight;
  }

  function pressSave() {
    // This tests the name on display, so an untouched copy passes with the name made for it.
    if (!name) {
      setNameMissing(true);
      return showErrorNotification('Please enter a name for this run sheet style');
    }
    // The name on display replaces the draft's; otherwise an untouched copy would be stored under
    // the same name as its source.
    const record = recordOf({ ...draft, name });
    save(record, async () => {
      // If the write rejects, the two lines after it do not run, and the editor stays open with
      // the draft. After a success the draft still differs from `start`, so the mark of unsaved
      // changes has to go before the page is left.
      await (editedID ? update({ id: editedID, record }) : add({ record }));
      forgetChanges();
      goBack();
    });
  }

  function importFile(content: string) {
    // A file that cannot be read as a style leaves the draft as it is. Otherwise its name and
    // blocks replace those in the draft, and nothing is stored until Save.
    const file = readStyleFile(content);
    if (!file) return showErrorNotification('This file holds no run sheet style.');
    change({ name: `Imported ${file.name}`, blocks: arranged(withIDs(file.blocks)) });
    setNameMissing(false);
  }

  // The file is written from the stored style and not from the draft, so blocks changed since the
  // start would be missing from it. Hence the request to save first.
  const exportFile = (style: RunSheetStyle) =>
    hasNewBlocks ? showErrorNotification('Please Save Layout before exporting!') : saveStyleFile(style);

  return (
    <div className="flex min-h-full flex-col gap-3 p-2 lg:h-full">
      <PageTitleHeader title="New RunSheet Layout" backButton />
      <HeldFields isHeld={isSaving} className="contents">
        <div className="flex items-end gap-1">
          <PlainInput
            className="w-96"
            label="RunSheet Style Name:"
            status={isNameMissing ? 'error' : 'normal'}
            value={name}
            onChange={(text) => {
              // The input already holds the whole name on display, so the typed text includes any
              // "Copy of" in front. From here on it is shown as it stands and not wrapped a second
              // time.
              setNameTyped(true);
              setNameMissing(false);
              change({ name: text });
            }}
          />
          <ImportFromFileButton
            icon={Upload}
            toolTip="Load RunSheetStyle from json"
            onReaderLoad={({ target }) => importFile(String(target?.result))}
          />
          <IconButton
            icon={Download}
            label="Save RunSheetStyle as json"
            disabled={!stored}
            onClick={stored && (() => exportFile(stored))}
          />
        </div>
        <LapFlagLabelsFields labels={draft.lapFlags} onChange={(lapFlags) => change({ lapFlags })} />
        <section aria-label="Add blocks" className="flex flex-wrap items-center gap-1">
          <h2 className="pr-1 font-semibold text-strong">Add blocks</h2>
          {runSheetStyleBlockTemplates.map(({ label, block }) => (
            <Button key={label} condensed addsOne onClick={() => addBlock(block)}>
              {label}
            </Button>
          ))}
        </section>
        {/* Side by side, so that every change shows at once. */}
        <div
          ref={columns}
          className="grid gap-3 lg:min-h-80 lg:flex-1 lg:grid-cols-[minmax(0,3fr)_minmax(0,5fr)] lg:*:overflow-y-auto"
        >
          <div>
            {draft.blocks.length ? (
              <BlockGrid blocks={draft.blocks} titleOf={labelOfBlock} onChange={changeBlocks} onEdit={setOpenBlock} />
            ) : (
              <div className="h-40 border border-dashed border-line">
                <Empty text="There are no blocks in this layout yet. Start by adding a first block." />
              </div>
            )}
          </div>
          {/* biome-ignore lint/a11y/noNoninteractiveTabindex: nothing inside takes the focus, and it scrolls */}
          <section aria-label="Preview" tabIndex={0}>
            <h2 className="pb-1 font-semibold text-strong">Preview</h2>
            {draft.blocks.length ? (
              <RunSheetStylePreview blocks={draft.blocks} />
            ) : (
              <Empty text="Add a new block above and see your changes here." />
            )}
          </section>
        </div>
      </HeldFields>
      <FormFooter>
        <Button primary isLoading={isSaving} disabled={isSaving} onClick={pressSave}>
          Save
        </Button>
        <Button onClick={goBack}>Cancel</Button>
        <span role="status" className="ml-2">
          {hasNewBlocks && <WarningMessage condensed text="Unsaved Changes" />}
        </span>
      </FormFooter>
      {openBlock && (
        <BlockSettingsDialog
          block={openBlock}
          lapFlags={draft.lapFlags}
          onClose={() => setOpenBlock(undefined)}
          onSave={(edited) => {
            // The edited block takes the place of the one with the same `_id`, so the order is
            // kept. The dialog must therefore hand the ID back unchanged.
            changeBlocks(draft.blocks.map((block) => (block._id === edited._id ? edited : block)));
            setOpenBlock(undefined);
          }}
        />
      )}
      {question}
    </div>
  );
}
