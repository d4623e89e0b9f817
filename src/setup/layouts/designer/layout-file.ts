/*
 * Writes a stored layout to a JSON file and reads such text back. The schemas are nested from the
 * item outwards to the layout, and `readLayoutFile` returns either the checked content or
 * undefined, never a part of it. A caller has to rule out undefined before handing the result to
 * `recordOfFile`, which makes an update from it.
 */
import { omit } from 'es-toolkit';
import { z } from 'zod';
import { EnumPersonRole } from '../../../api/generated/enumerations/EnumPersonRole.ts';
import { EnumSetupSheetStyleItemType } from '../../../api/generated/enumerations/EnumSetupSheetStyleItemType.ts';
import { EnumSetupSheetStyleTabType } from '../../../api/generated/enumerations/EnumSetupSheetStyleTabType.ts';
import type { UpdateByIdSetupSheetStyleInput } from '../../../api/generated/types.ts';
import { downloadFile } from '../../../frame/base/downloadFile.ts';
import type { LayoutBlock } from '../../flex/layout-field.ts';
import { blocksToSend, type StoredLayout } from './layout-draft.ts';

export const saveLayoutFile = (layout: StoredLayout) =>
  downloadFile('SetupSheetStyle', JSON.stringify(layout), 'application/json');

const text = z.string().nullish();
/**
 * Whole numbers only: a width of 1.5 gets the entire file refused.
 */
const number = z.number().int().nullish();
/**
 * The list may be missing or null, and so may its entries be null. `readLayoutFile` removes null
 * blocks, but nulls further down stay in the result.
 */
const listOf = <Part extends z.ZodType>(part: Part) => z.array(part.nullable()).nullish();

const item = z.object({
  _id: text,
  alignment: text,
  backgroundColor: text,
  fieldKey: text,
  label: text,
  colSpan: number,
  decimals: number,
  widthRatio: number,
  restrictedToRoles: listOf(z.enum(EnumPersonRole)),
  type: z.enum(EnumSetupSheetStyleItemType).nullish(),
});
const row = z.object({ _id: text, items: listOf(item) });
const group = z.object({ _id: text, header: text, rows: listOf(row) });
const tab = z.object({
  title: text,
  type: z.enum(EnumSetupSheetStyleTabType).nullish(),
  groups: listOf(group),
  rows: listOf(row),
  massConfig: z.object({ massOption: text, showMinWeightFromSpec: z.boolean().nullish() }).nullish(),
  mileageConfig: z.object({ showManualInput: z.boolean().nullish() }).nullish(),
});
const block = z.object({
  _id: text,
  backgroundColor: text,
  borderColor: text,
  height: number,
  width: number,
  x: number,
  y: number,
  tabs: listOf(tab),
});
/**
 * Unknown fields are kept at this level, which is how the type or the target roles survive
 * reading. The plain objects above strip theirs.
 */
const layout = z.looseObject({ blocks: listOf(block) });

/** What a layout file says; nothing for any other text. */
export function readLayoutFile(content: string) {
  // Both `JSON.parse` and the schema throw on bad input, and the catch treats them alike.
  try {
    const { blocks, ...rest } = layout.parse(JSON.parse(content));
    return { ...rest, blocks: (blocks ?? []).filter((block) => block !== null) as LayoutBlock[] };
  } catch {
    return undefined;
  }
}

/**
 * Left out of the update, so the layout that receives a file keeps its own values for these.
 */
const ownOfRecord = ['_id', 'createdAt', 'updatedAt', 'author', 'authorID', 'name', 'targetUsers'];

/** What a stored layout takes from a file: all but who it is. */
export const recordOfFile = ({ blocks, ...rest }: NonNullable<ReturnType<typeof readLayoutFile>>) =>
  ({
    ...omit(rest as Record<string, unknown>, ownOfRecord),
    blocks: blocksToSend(blocks),
  }) as UpdateByIdSetupSheetStyleInput;
