import { useQueryClient } from '@tanstack/react-query';
import { isEqual } from 'es-toolkit';
import { use } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { GetRunSheetStyleDocument } from '../../api/generated/operations/GetRunSheetStyle.ts';
import { useUpdateRunSheetStyleMutation } from '../../api/generated/operations/UpdateRunSheetStyle.ts';
import type { GetRunSheetStyleQuery } from '../../api/generated/types.ts';
import { showErrorNotification, showSuccessNotification } from '../../frame/base/notifications.tsx';
import { reasonOf } from '../data/reasonOf.ts';
import { RunSheetLayoutContext } from './RunSheetLayoutContext.ts';
import { type RunSheetStyleBlock, toRunSheetStyleBlocksInput } from './run-sheet-style.ts';

/** Saves one block of the run sheet style that is shown. Gives true when it is saved. */
export function useSaveBlockSettings() {
  const style = use(RunSheetLayoutContext)?.data;
  const client = useQueryClient();
  const { mutateAsync, isPending: isSaving } = useUpdateRunSheetStyleMutation();

  async function saveBlock(edited: RunSheetStyleBlock): Promise<boolean> {
    if (!style?._id || !style.blocks) return false;
    const id = style._id;
    try {
      // The server takes the list only whole, and a colleague may have changed another block since it was read.
      const { runSheetStyle } = await fetcher<GetRunSheetStyleQuery>(GetRunSheetStyleDocument, { id })();
      const shown = style.blocks.find((block) => block?._id === edited._id);
      const [before, after] = toRunSheetStyleBlocksInput([shown, edited]);
      const blocks = toRunSheetStyleBlocksInput(runSheetStyle?.blocks ?? []);
      // Each save gives all blocks new ids.
      const place = blocks.findIndex((block) => isEqual(block, before));
      if (place < 0) throw new Error('Somebody has changed this block meanwhile.');
      await mutateAsync({ id, record: { blocks: blocks.with(place, after) } });
    } catch (error) {
      void client.invalidateQueries({ queryKey: ['GetRunSheetStyle'] });
      showErrorNotification(`Unable to save the block settings: ${reasonOf(error)}`);
      return false;
    }
    void client.invalidateQueries({ queryKey: ['GetRunSheetStyle'] });
    showSuccessNotification('Block settings saved');
    return true;
  }
  return { saveBlock, isSaving };
}
