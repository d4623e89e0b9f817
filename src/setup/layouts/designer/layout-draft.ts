/*
 * Converts a layout between the stored form, the draft that is edited and the record that is sent.
 * `draftOf` fills gaps, gives the parts ids and arranges the blocks; `recordOf` goes the other
 * way, reducing users to their ids and removing ids made on this page. `blocksToSend` does the
 * cleaning of blocks and also serves layouts read from a file.
 */
import { isPlainObject, mapValues, omit, omitBy, pick } from 'es-toolkit';
import type { EnumPersonRole } from '../../../api/generated/enumerations/EnumPersonRole.ts';
import type { EnumSetupSheetStyleTargetEventType } from '../../../api/generated/enumerations/EnumSetupSheetStyleTargetEventType.ts';
import type { EnumSetupSheetStyleType } from '../../../api/generated/enumerations/EnumSetupSheetStyleType.ts';
import type { GetSetupSheetStyleQuery, UpdateByIdSetupSheetStyleInput } from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import { arranged } from '../../../ui/block-grid/arrange-blocks.ts';
import { isOwnID } from '../../../ui/block-grid/part-ids.ts';
import type { LayoutBlock } from '../../flex/layout-field.ts';
import { withIDs } from './layout-parts.ts';

export type StoredLayout = NonNullable<GetSetupSheetStyleQuery['setupSheetStyle']>;

/** A layout as the designer holds it, until it is saved as a whole. */
export interface LayoutDraft {
  name: string;
  chassisSpecID: string;
  type: EnumSetupSheetStyleType;
  targetEventType: EnumSetupSheetStyleTargetEventType;
  /** Persons with their names. */
  targetUsers: readonly { label: string; value: string }[];
  targetRoles: readonly EnumPersonRole[];
  hideUnits?: boolean;
  hideAddPartButton?: boolean;
  blocks: readonly LayoutBlock[];
}

/**
 * Besides being the empty start, this supplies the fallbacks in `draftOf`: a stored layout without
 * a type becomes "FULL", one without an event type "ANY".
 */
export const newLayout: LayoutDraft = {
  name: '',
  chassisSpecID: '',
  type: 'FULL',
  targetEventType: 'ANY',
  targetUsers: [],
  targetRoles: [],
  blocks: [],
};

export const draftOf = (layout: StoredLayout): LayoutDraft => ({
  name: layout.name ?? '',
  chassisSpecID: layout.chassisSpecID ?? '',
  type: layout.type ?? newLayout.type,
  targetEventType: layout.targetEventType ?? newLayout.targetEventType,
  targetUsers: (layout.targetUsers ?? [])
    .filter(notNullish)
    .map(({ _id, name }) => ({ label: name ?? '', value: _id })),
  targetRoles: (layout.targetRoles ?? []).filter(notNullish),
  hideUnits: layout.hideUnits ?? undefined,
  hideAddPartButton: layout.hideAddPartButton ?? undefined,
  blocks: arranged(withIDs(layout.blocks)),
});

/** A new layout made from a stored one. */
export const copyOf = (layout: StoredLayout): LayoutDraft => ({
  ...draftOf(layout),
  name: `Copy of "${layout.name ?? ''}"`,
});

/** Ids that only this page knows stay here: the server gives its own. */
const toSend = (value: unknown): unknown => {
  // Lists must be handled first: an array is not a plain object, so the next line would return it
  // with the ids inside it untouched.
  if (Array.isArray(value)) return value.map(toSend);
  if (!isPlainObject(value)) return value;
  // Applies at every depth below a block. An `_id` that `isOwnID` does not recognise stays, so
  // parts inside a block can keep the id they were stored with.
  return mapValues(
    omitBy(value, (inner, name) => name === '__typename' || (name === '_id' && isOwnID(inner))),
    toSend,
  );
};

/** Blocks get new ids with every save. */
export const blocksToSend = (blocks: readonly object[]) =>
  blocks.map((block) => ({
    x: 0,
    y: 0,
    height: 1,
    ...(toSend(
      omitBy(omit(block as { _id?: string }, ['_id']), (value) => value === null || value === undefined),
    ) as object),
  }));

/**
 * Null and undefined fields of a block are dropped before its defaults apply, so `{ x: null,
 * width: 3 }` is sent with x 0, y 0, height 1 and width 3. A field of the draft that is not named
 * here passes through `rest` unchanged.
 */
export const recordOf = ({ targetUsers, targetRoles, blocks, ...rest }: LayoutDraft) => ({
  ...rest,
  targetUserIDs: targetUsers.map(({ value }) => value),
  targetRoles: [...targetRoles],
  blocks: blocksToSend(blocks),
});

/** Of a stored layout what `recordOf` gives of a draft. */
export const contentOf = (layout: StoredLayout): UpdateByIdSetupSheetStyleInput =>
  pick(layout, [
    ...(['name', 'chassisSpecID', 'type', 'targetEventType', 'targetUserIDs'] as const),
    ...(['targetRoles', 'hideUnits', 'hideAddPartButton', 'blocks'] as const),
  ]) as UpdateByIdSetupSheetStyleInput;
