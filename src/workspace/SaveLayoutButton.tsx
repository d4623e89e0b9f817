import { omit } from 'es-toolkit';
import { useState, useTransition } from 'react';
import { reasonOf } from '../api/reasonOf.ts';
import { showFailure } from '../frame/base/notifications.tsx';
import { IconButton } from '../ui/Button.tsx';
import { Save } from '../ui/icons.ts';
import { useLatestFlexLayout } from './FlexLayoutContext.ts';
import { rememberSavedLayout } from './layout-defaults.ts';
import { NewVersionModal } from './NewVersionModal.tsx';
import { renewLayoutNodeIds } from './renewLayoutNodeIds.ts';
import { useAddLayout, useSavedLayouts, useUpdateLayout } from './saved-layouts.ts';

/** Saves the layout on the server: a published one never changes, so what was made of it is saved as another version. */
export function SaveLayoutButton() {
  const latest = useLatestFlexLayout();
  const { refetch } = useSavedLayouts(latest().intendedFor);
  const add = useAddLayout();
  const update = useUpdateLayout();
  const [isAskingVersion, setAskingVersion] = useState(false);
  const [isSaving, startSaving] = useTransition();

  async function save() {
    // Somebody may have published or deleted it since it was loaded.
    const { data, error } = await refetch();
    if (error || !data) return showFailure('Unable to update plot configuration', reasonOf(error));
    const { layoutConfig, intendedFor, setCurrentLayoutIsUnsaved } = latest();
    const saved = data.find(({ _id }) => _id === layoutConfig._id);
    if (saved?.isPublic) return setAskingVersion(true);
    const copy = renewLayoutNodeIds(structuredClone(layoutConfig));
    if (saved) {
      // Only what was arranged here: name and targets are changed elsewhere.
      await update({ id: saved._id, record: { model: copy.model } });
      rememberSavedLayout(intendedFor, saved._id);
    } else {
      const answer = await add({ record: { ...omit(copy, ['_id', 'authorID']), isPublic: false } });
      const id = answer.addFlexLayoutConfig?.recordId;
      if (id) rememberSavedLayout(intendedFor, id);
    }
    // Not what was changed while it was on its way.
    if (latest().layoutConfig === layoutConfig) setCurrentLayoutIsUnsaved(false);
  }
  return (
    <>
      <IconButton
        icon={Save}
        label="Save config"
        disabled={isSaving}
        onClick={() => startSaving(async () => void (await save().catch(() => {})))}
      />
      {isAskingVersion && <NewVersionModal open setOpen={setAskingVersion} />}
    </>
  );
}
