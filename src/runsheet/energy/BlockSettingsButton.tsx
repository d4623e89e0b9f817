/*
 * Puts a settings button into a block's title and, on a click, opens the dialog that belongs to
 * the block's kind. The dialog hands the edited block to `save`, which stores it through
 * `useSaveBlockSettings` and then closes. That hook runs only while the dialog is open, because
 * `BlockSettingsDialog` is mounted only then.
 */
import { type ComponentType, use } from 'react';
import { IconButton } from '../../ui/Button.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { Settings } from '../../ui/icons.ts';
import { lazily } from '../../ui/lazily.tsx';
import {
  canEditRunSheetLayouts,
  RunSheetLayoutContext,
  useBlockSettingsEditMode,
} from '../blocks/RunSheetLayoutContext.ts';
import type { BlockKind, BlockOf, RunSheetStyleBlock } from '../blocks/run-sheet-style.ts';
import { useSaveBlockSettings } from '../blocks/useSaveBlockSettings.ts';

interface SettingsDialogProps<Kind extends BlockKind> {
  block: BlockOf<Kind>;
  onSubmit: (edited: BlockOf<Kind>) => Promise<unknown>;
  onClose: () => void;
  isSaving: boolean;
}

/** The kinds that can be changed from a run sheet, and their dialogs. */
const dialogs: { [Kind in BlockKind]?: ComponentType<SettingsDialogProps<Kind>> } = {
  FuelBlock: lazily<'FuelBlockEditModal', SettingsDialogProps<'FuelBlock'>>(
    () => import('./FuelBlockEditModal.tsx'),
    'FuelBlockEditModal',
    null,
  ),
};

/** For the title of a block: changes the block's settings in the style that is shown, for everybody who uses it. */
export function BlockSettingsButton({ block }: { block: RunSheetStyleBlock }) {
  const { isOpen, setOpen } = useOpening();
  const isEditing = useBlockSettingsEditMode((mode) => mode.isEditing);
  const style = use(RunSheetLayoutContext)?.data;
  // Has to stay below the hooks, since React needs them in the same order on every render, with or
  // without a button.
  if (!isEditing || !style?._id || !canEditRunSheetLayouts()) return null;
  return (
    <>
      <IconButton icon={Settings} label="Edit block settings" onClick={() => setOpen(true)} />
      {isOpen && <BlockSettingsDialog block={block} onClose={() => setOpen(false)} />}
    </>
  );
}

function BlockSettingsDialog({ block, onClose }: { block: RunSheetStyleBlock; onClose: () => void }) {
  const { saveBlock, isSaving } = useSaveBlockSettings();
  // The cast is needed because TypeScript can't tie the looked-up dialog to the kind of this
  // block. The key guarantees the match.
  const Dialog = dialogs[block.__typename] as ComponentType<SettingsDialogProps<BlockKind>> | undefined;
  // A falsy answer of `saveBlock` keeps the dialog open, and with it what was typed.
  const save = async (edited: RunSheetStyleBlock) => (await saveBlock(edited)) && onClose();
  return Dialog && <Dialog block={block} onSubmit={save} onClose={onClose} isSaving={isSaving} />;
}
