import { isEqual } from 'es-toolkit';
import { use } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { GetRunSheetStyleDocument } from '../../api/generated/operations/GetRunSheetStyle.ts';
import { UpdateRunSheetStyleDocument } from '../../api/generated/operations/UpdateRunSheetStyle.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { RunSheetLayoutContext } from './RunSheetLayoutContext.ts';
import { type RunSheetStyleBlock, toRunSheetStyleBlocksInput } from './run-sheet-style.ts';

interface BlockEdit {
  /** Of the style. */
  id: string;
  /** The block as it was read. */
  shown: RunSheetStyleBlock;
  edited: RunSheetStyleBlock;
}

/** Saves one block of the run sheet style that is shown. Gives true when it is saved. */
export function useSaveBlockSettings() {
  const style = use(RunSheetLayoutContext)?.data;
  const save = useWrite({
    useMutation: inSteps(async ({ id, shown, edited }: BlockEdit) => {
      // The server takes the list only whole, and a colleague may have changed another block since it was read.
      const { runSheetStyle } = await fetcher(GetRunSheetStyleDocument, { id })();
      const [before, after] = toRunSheetStyleBlocksInput([shown, edited]);
      const blocks = toRunSheetStyleBlocksInput(runSheetStyle?.blocks ?? []);
      // Each save gives all blocks new ids.
      const place = blocks.findIndex((block) => isEqual(block, before));
      if (place < 0) throw new Error('Somebody has changed this block meanwhile.');
      await fetcher(UpdateRunSheetStyleDocument, { id, record: { blocks: blocks.with(place, after) } })();
    }),
    done: 'Block settings saved',
    failed: 'Unable to save the block settings',
    refresh: ['GetRunSheetStyle'],
  });

  async function saveBlock(edited: RunSheetStyleBlock): Promise<boolean> {
    const shown = style?.blocks?.find((block) => block?._id === edited._id);
    if (!style?._id || !shown) return false;
    return save({ id: style._id, shown, edited }).then(
      () => true,
      () => false,
    );
  }
  return { saveBlock, isSaving: save.isPending };
}
