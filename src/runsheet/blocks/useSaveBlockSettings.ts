import { useQueryClient } from '@tanstack/react-query';
import { use } from 'react';
import { useUpdateRunSheetStyleMutation } from '../../api/generated/operations/UpdateRunSheetStyle.ts';
import { showErrorNotification, showSuccessNotification } from '../../frame/base/notifications.tsx';
import { RunSheetLayoutContext } from './RunSheetLayoutContext.ts';
import { type RunSheetStyleBlock, toRunSheetStyleBlocksInput } from './run-sheet-style.ts';

/** Saves one block of the run sheet style that is shown. Gives true when it is saved. */
export function useSaveBlockSettings() {
  const style = use(RunSheetLayoutContext)?.data;
  const client = useQueryClient();
  const { mutateAsync, isPending: isSaving } = useUpdateRunSheetStyleMutation();

  async function saveBlock(edited: RunSheetStyleBlock): Promise<boolean> {
    if (!style?._id || !style.blocks) return false;
    const blocks = style.blocks.map((block) => (block?._id === edited._id ? edited : block));
    try {
      await mutateAsync({ id: style._id, record: { blocks: toRunSheetStyleBlocksInput(blocks) } });
    } catch (error) {
      showErrorNotification(`Unable to save the block settings: ${error instanceof Error ? error.message : error}`);
      return false;
    }
    void client.invalidateQueries({ queryKey: ['GetRunSheetStyle'] });
    showSuccessNotification('Block settings saved');
    return true;
  }
  return { saveBlock, isSaving };
}
