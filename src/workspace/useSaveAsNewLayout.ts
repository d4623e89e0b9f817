import { omit } from 'es-toolkit';
import { getUserID } from '../frame/base/loginChecks.ts';
import { useLatestFlexLayout } from './FlexLayoutContext.ts';
import { rememberSavedLayout } from './layout-defaults.ts';
import { renewLayoutNodeIds } from './renewLayoutNodeIds.ts';
import { useAddLayout } from './saved-layouts.ts';

/** Saves what is arranged here as a layout of this person's own, and goes on with that: the next save changes it. */
export function useSaveAsNewLayout() {
  const latest = useLatestFlexLayout();
  const add = useAddLayout();
  return async (fields: { version?: string } = {}) => {
    const { layoutConfig, intendedFor } = latest();
    const copy = { ...renewLayoutNodeIds(structuredClone(layoutConfig)), ...fields, isPublic: false };
    const answer = await add({ record: omit(copy, ['_id', 'authorID']) });
    const _id = answer.addFlexLayoutConfig?.recordId;
    const { layoutConfig: newest, setLayoutConfig, setCurrentLayoutIsUnsaved } = latest();
    // Another layout may have been opened meanwhile.
    if (!_id || newest._id !== layoutConfig._id) return;
    rememberSavedLayout(intendedFor, { _id, model: copy.model });
    setLayoutConfig({ ...newest, ...fields, _id, isPublic: false, authorID: getUserID() });
    // Not what was changed while it was on its way.
    if (newest.model === layoutConfig.model) setCurrentLayoutIsUnsaved(false);
  };
}
