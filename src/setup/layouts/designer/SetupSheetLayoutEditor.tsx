/*
 * Holds a layout as a draft beside the state last saved, and compares the two to know whether
 * there are unsaved changes. The settings, the block grid and the block dialog all change the
 * draft through `change`, and nothing of that reaches the server before `store` runs. Importing
 * into an existing layout and upgrading its specification are different: they write at once, and
 * therefore ask first if the draft is dirty.
 */
import { isEqual } from 'es-toolkit';
import { useState } from 'react';
import { fetcher } from '../../../api/fetcher.ts';
import { useAddSetupSheetStyleMutation } from '../../../api/generated/operations/AddSetupSheetStyle.ts';
import { useGetAllChassisSpecsBasicInfoQuery } from '../../../api/generated/operations/GetAllChassisSpecsBasicInfo.ts';
import { GetSetupSheetStyleDocument } from '../../../api/generated/operations/GetSetupSheetStyle.ts';
import { useUpdateSetupSheetStyleMutation } from '../../../api/generated/operations/UpdateSetupSheetStyle.ts';
import { useUpgradeChassisSpecOnSetupSheetLayoutMutation } from '../../../api/generated/operations/UpgradeChassisSpecOnSetupSheetLayout.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { showErrorNotification } from '../../../frame/base/notifications.tsx';
import { useLocalStorage } from '../../../frame/base/storage.ts';
import type { DesignerProps } from '../../../records/designerPage.tsx';
import { useWholeSave } from '../../../records/useWholeSave.tsx';
import { Button } from '../../../ui/Button.tsx';
import { arranged, withBlock } from '../../../ui/block-grid/arrange-blocks.ts';
import { BlockGrid } from '../../../ui/block-grid/BlockGrid.tsx';
import { Empty } from '../../../ui/Empty.tsx';
import { FormFooter } from '../../../ui/form/FormFooter.tsx';
import { HeldFields } from '../../../ui/form/HeldFields.tsx';
import { Plus, TriangleAlert } from '../../../ui/icons.ts';
import { PageTitleHeader } from '../../../ui/PageTitleHeader.tsx';
import { useUnsavedChanges } from '../../../ui/unsaved.ts';
import { useGoBack } from '../../../ui/useGoBack.ts';
import type { LayoutBlock } from '../../flex/layout-field.ts';
import { layoutQueries } from '../layout-queries.ts';
import { chassisSpecsOf } from './chassis-spec-options.ts';
import { EditBlockModal } from './EditBlockModal.tsx';
import { LayoutSettings } from './LayoutSettings.tsx';
import {
  contentOf,
  copyOf,
  draftOf,
  type LayoutDraft,
  newLayout,
  recordOf,
  type StoredLayout,
} from './layout-draft.ts';
import { type readLayoutFile, recordOfFile, saveLayoutFile } from './layout-file.ts';
import { newBlock, withIDs } from './layout-parts.ts';
import { SetupSheetLayoutFileActions } from './SetupSheetLayoutFileActions.tsx';
import { SetupSheetLayoutPreview } from './SetupSheetLayoutPreview.tsx';
import { UpgradeChassisSpecModal } from './UpgradeChassisSpecModal.tsx';
import { useFieldKeyTree } from './useFieldKeyTree.ts';

/** A layout is edited as a whole and saved as a whole. */
export function SetupSheetLayoutEditor({ stored, isCopy, readAgain }: DesignerProps<StoredLayout>) {
  // Undefined for a new layout and for a copy. This decides between adding and updating, and
  // whether an import goes into the draft or straight to the server.
  const editedID = isCopy ? undefined : stored?._id;
  // Worked out on the first render only. A later change of `stored` does not reach the draft
  // unless the component is mounted anew. Draft and saved state begin as the same object, so a
  // copy does not count as changed either.
  const [start] = useState(() => (stored ? (isCopy ? copyOf : draftOf)(stored) : newLayout));
  const [draft, setDraft] = useState(start);
  // What the draft is compared with. It moves on only after a successful update.
  const [saved, setSaved] = useState(start);
  const [missing, setMissing] = useState<'name' | 'chassisSpecID'>();
  // The block object itself and not its ID: the list of the other blocks is made by comparing
  // references with it.
  const [openBlock, setOpenBlock] = useState<LayoutBlock>();
  const [isUpgrading, setUpgrading] = useState(false);
  const [, setTabSelections] = useLocalStorage<object>('SETUPSHEETTabSelections', {});
  const { data: chassisSpecs } = useGetAllChassisSpecsBasicInfoQuery(undefined, { select: chassisSpecsOf });
  // Follows the draft and not the stored layout, so another specification chosen in the settings
  // changes the keys on offer before anything is saved.
  const tree = useFieldKeyTree(draft.chassisSpecID);
  const goBack = useGoBack();
  // A deep comparison, so a change that is undone by hand makes the draft clean again.
  const isDirty = !isEqual(draft, saved);
  const forgetChanges = useUnsavedChanges(isDirty);

  // `known` is the content this editor was opened with and `read` fetches the present one. Both go
  // through `contentOf`, which gives them the same form and makes them comparable. A new layout or
  // a copy has no `known`, as there is no record behind it yet.
  const { save, run, ask, isSaving, question } = useWholeSave({
    what: 'layout',
    known: editedID && stored ? contentOf(stored) : undefined,
    read: async () => {
      const { setupSheetStyle } = await fetcher(GetSetupSheetStyleDocument, { id: editedID ?? '' })();
      return setupSheetStyle && contentOf(setupSheetStyle);
    },
  });
  const add = useWrite({
    useMutation: useAddSetupSheetStyleMutation,
    done: 'Setup sheet style created!',
    failed: 'Unable to create setup sheet style!',
    refresh: layoutQueries,
  });
  const update = useWrite({
    useMutation: useUpdateSetupSheetStyleMutation,
    done: 'All changes saved!',
    failed: 'Unable to save!',
    refresh: layoutQueries,
  });
  // Works on the stored layout by its ID and takes nothing from the draft. That is why unsaved
  // changes are asked about first, and why the editor is left once it is done.
  const upgrade = useWrite({
    useMutation: useUpgradeChassisSpecOnSetupSheetLayoutMutation,
    done: 'Layout updated.',
    failed: 'Unable to upgrade the chassis spec!',
    refresh: layoutQueries,
  });

  const change = (values: Partial<LayoutDraft>) => {
    // Merges into the latest state and not into the `draft` of this render, so several changes
    // before the next render do not overwrite one another.
    setDraft((now) => ({ ...now, ...values }));
    // The error mark goes away only when the marked field itself is touched. With `missing` at
    // 'name', a change of `hideUnits` keeps the mark and a change of `name` removes it.
    if (missing && missing in values) setMissing(undefined);
  };
  const changeBlocks = (blocks: readonly LayoutBlock[]) => change({ blocks });
  const leave = () => {
    // After an add `saved` has not moved, so the draft still counts as dirty. The changes have to
    // be forgotten before going back, or leaving would still be treated as losing them.
    forgetChanges();
    goBack();
  };

  function store() {
    // The name comes first: if both are empty, only the name is marked and reported, and the
    // specification follows at the next attempt.
    if (!draft.name || !draft.chassisSpecID) {
      setMissing(draft.name ? 'chassisSpecID' : 'name');
      const what = draft.name ? 'chassis spec' : 'a name';
      return showErrorNotification(`Please enter ${what} for this setup sheet style`);
    }
    const record = recordOf(draft);
    save(record, async () => {
      // A new layout leaves the editor after the add. Staying would keep `editedID` undefined, and
      // a second save would add another record.
      if (!editedID) return add({ record }).then(leave);
      await update({ id: editedID, record });
      // The lines from here on run only if the update did not reject. The tab selections in local
      // storage are emptied, since they were made for the blocks as they were before.
      setTabSelections({});
      // This is the draft as it was when Save was pressed. The fields are held only while a new
      // layout is added, so whatever is typed during an update differs from this and stays marked
      // as unsaved.
      setSaved(draft);
    });
  }

  /** What is written at once takes the place of what is not saved yet. */
  const replaceChanges = (button: string, act: () => void) =>
    isDirty ? ask({ text: 'You have unsaved changes. Are you sure?', button, act }) : act();

  const importFile = (file: NonNullable<ReturnType<typeof readLayoutFile>>) => {
    // For a new layout or a copy only the blocks are taken from the file, and they land in the
    // draft. The name, specification and other settings stay as they are, and Save is still
    // needed.
    if (!editedID) return changeBlocks(arranged(withIDs(file.blocks)));
    replaceChanges('Yes, import the file', () =>
      run(async () => {
        // An existing layout is overwritten on the server with the record from the file. Reading
        // again has to wait for the write, or it could fetch the old content.
        await update({ id: editedID, record: recordOfFile(file) });
        readAgain?.();
      }),
    );
  };

  return (
    <div className="flex flex-col gap-3 p-2">
      <HeldFields isHeld={isSaving && !editedID} className="flex flex-col gap-3">
        <div className="flex items-center justify-between gap-4">
          <PageTitleHeader title="Edit Setup Sheet Layout" backButton />
          <SetupSheetLayoutFileActions
            onUpgrade={editedID && chassisSpecs ? () => setUpgrading(true) : undefined}
            onImport={importFile}
            onSaveFile={stored && (() => saveLayoutFile(stored))}
          />
        </div>
        <LayoutSettings draft={draft} onChange={change} chassisSpecs={chassisSpecs} isNew={!stored} missing={missing} />
        <Button
          addsOne
          icon={Plus}
          className="self-start"
          onClick={() => changeBlocks(withBlock(draft.blocks, newBlock()))}
        >
          Add block
        </Button>
        {draft.blocks.length ? (
          <BlockGrid
            blocks={draft.blocks}
            titleOf={({ tabs }) => tabs?.map((tab) => tab?.title).join(', ') ?? ''}
            borderOf={({ borderColor }) => borderColor}
            onChange={changeBlocks}
            onEdit={setOpenBlock}
          />
        ) : (
          <Empty text="There are no blocks in this layout yet. Start by adding a first block." />
        )}
        <h2 className="text-md font-semibold text-strong">Preview</h2>
        {draft.blocks.length ? (
          <SetupSheetLayoutPreview blocks={draft.blocks} />
        ) : (
          <Empty text="Add a new block above and see your changes here." />
        )}
      </HeldFields>
      <FormFooter>
        <Button primary isLoading={isSaving} disabled={isSaving} onClick={store}>
          Save
        </Button>
        <Button onClick={goBack}>Cancel</Button>
        <span role="status" className="ml-2 inline-flex items-center gap-1 text-xs text-warning">
          {!isEqual(draft.blocks, saved.blocks) && (
            <>
              <TriangleAlert size={12} aria-hidden />
              Unsaved Changes
            </>
          )}
        </span>
      </FormFooter>

      {openBlock && (
        <EditBlockModal
          block={openBlock}
          others={draft.blocks.filter((block) => block !== openBlock)}
          tree={tree}
          onClose={() => setOpenBlock(undefined)}
          onSave={(edited) => {
            // The edited block is a new object, so it is matched by its ID. It keeps its place in
            // the list.
            changeBlocks(draft.blocks.map((block) => (block._id === edited._id ? edited : block)));
            setOpenBlock(undefined);
          }}
        />
      )}
      {isUpgrading && editedID && (
        <UpgradeChassisSpecModal
          chassisSpecs={chassisSpecs ?? []}
          chassisSpecID={draft.chassisSpecID}
          onClose={() => setUpgrading(false)}
          onUpgrade={(chassisSpecID) =>
            replaceChanges('Yes, upgrade it', () =>
              run(() => upgrade({ setupSheetLayoutID: editedID, chassisSpecID }).then(leave)),
            )
          }
        />
      )}
      {question}
    </div>
  );
}
