/*
 * Opens the settings of one block and hands the edited block back to the caller. Fuel blocks have
 * a dialog of their own; for the others, the block's `__typename` picks a list of settings, and
 * one form draws a field for each. The caller's block stays untouched until it gets the result.
 */
import { useForm } from 'react-hook-form';
import type { LapFlagLabelsInput } from '../../../api/generated/types.ts';
import { cn } from '../../../ui/cn.ts';
import { ModalFormRHC } from '../../../ui/form/ModalFormRHC.tsx';
import { isOpenAtFirst, type RunSheetStyleBlock } from '../../blocks/run-sheet-style.ts';
import { FuelBlockEditModal } from '../../energy/FuelBlockEditModal.tsx';
import { blockSettings } from './block-settings.ts';
import { SettingField } from './SettingField.tsx';
import type { Setting } from './setting.ts';

interface BlockSettingsDialogProps {
  block: RunSheetStyleBlock;
  /** What the style calls the lap types. */
  lapFlags: LapFlagLabelsInput;
  /** Is given the edited block. */
  onSave: (edited: RunSheetStyleBlock) => void;
  onClose: () => void;
}

/** What can be set for one block of a style, whatever its kind. */
export function BlockSettingsDialog({ block, lapFlags, onSave, onClose }: BlockSettingsDialogProps) {
  // Fuel blocks leave here, before the lookup by `__typename`.
  if (block.__typename === 'FuelBlock')
    return <FuelBlockEditModal block={block} onSubmit={onSave} onClose={onClose} isSaving={false} />;
  const settings: readonly Setting[] = blockSettings[block.__typename];
  return <SettingsForm block={block} settings={settings} lapFlags={lapFlags} onSave={onSave} onClose={onClose} />;
}

function SettingsForm({
  block,
  settings,
  lapFlags,
  onSave,
  onClose,
}: BlockSettingsDialogProps & { settings: readonly Setting[] }) {
  // The clone keeps edits of nested lists and maps away from the caller's block.
  // `defaultOpenState` is filled with what the block does in effect, so its field shows that even
  // where the block itself says nothing.
  const form = useForm<Record<string, unknown>>({
    mode: 'onTouched',
    defaultValues: { ...structuredClone(block), defaultOpenState: isOpenAtFirst(block) },
  });
  // Read during render because react-hook-form keeps up only those parts of its state that a
  // render has read. A submit without changes returns the very block that came in, so the filled
  // `defaultOpenState` alone does not alter it.
  const { isDirty } = form.formState;
  return (
    <ModalFormRHC
      title={`Edit ${block.__typename}`}
      open
      onClose={onClose}
      isDirty={isDirty}
      formDefaultProps={{ size: 'normal', spacing: 'normal' }}
      onSubmit={form.handleSubmit((values) => onSave(isDirty ? (values as unknown as RunSheetStyleBlock) : block))}
      className="w-160"
    >
      <div className="grid grid-cols-2 items-end gap-x-4 gap-y-3">
        {settings.map((setting) => (
          <div key={setting.name} className={cn('min-w-0', isWide(setting) && 'col-span-full')}>
            <SettingField setting={setting} form={form} lapFlags={lapFlags} />
          </div>
        ))}
      </div>
    </ModalFormRHC>
  );
}

/**
 * Checkboxes and settings with a component of their own take both columns of the grid; the others
 * share a line in pairs.
 */
const isWide = ({ as: kind }: Setting) => kind === 'checkbox' || typeof kind === 'function';
