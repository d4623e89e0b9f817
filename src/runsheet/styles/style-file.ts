import { omit } from 'es-toolkit';
import { z } from 'zod';
import { downloadFile } from '../../frame/base/downloadFile.ts';
import { blockKinds, type RunSheetStyle, type RunSheetStyleBlock } from '../blocks/run-sheet-style.ts';

export const styleFileContent = (style: RunSheetStyle) => JSON.stringify({ runSheetStyle: omit(style, ['_id']) });

export const saveStyleFile = (style: RunSheetStyle) =>
  downloadFile(`RunSheetStyle ${style.name ?? ''}.json`, styleFileContent(style), 'application/json');

const place = z.number().int().nullish();
const rows = z.array(z.looseObject({}).nullable()).nullish();

/** Enough of a block to draw it: the server looks at each of its settings when the style is saved. */
const block = z.looseObject({
  __typename: z.enum(blockKinds),
  _id: z.string().nullish(),
  x: place,
  y: place,
  width: place,
  height: place,
  lapColumns: rows,
  lapKPIs: rows,
  lapCountBlockFieldOrder: rows,
  runKPIRows: rows,
  tyreTableRows: rows,
});
const file = z.object({
  runSheetStyle: z.object({ name: z.string().nullish(), blocks: z.array(block.nullable()).nullish() }),
});

/** The name and the blocks in a style's file; nothing for any other text. */
export function readStyleFile(content: string) {
  try {
    const { name, blocks } = file.parse(JSON.parse(content)).runSheetStyle;
    return { name: name ?? '', blocks: (blocks ?? []) as unknown as (RunSheetStyleBlock | null)[] };
  } catch {
    return undefined;
  }
}
