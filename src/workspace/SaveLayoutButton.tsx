import { omit } from 'es-toolkit';
import { useState, useTransition } from 'react';
import { reasonOf } from '../api/reasonOf.ts';
import { getUserID } from '../frame/base/loginChecks.ts';
import { showFailure } from '../frame/base/notifications.tsx';
import { IconButton } from '../ui/Button.tsx';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { Save } from '../ui/icons.ts';
import { useLatestFlexLayout } from './FlexLayoutContext.ts';
import { isSavedByOthers, rememberSavedLayout } from './layout-defaults.ts';
import { NewVersionModal } from './NewVersionModal.tsx';
import { renewLayoutNodeIds } from './renewLayoutNodeIds.ts';
import { isVisible, useAddLayout, useSavedLayouts, useUpdateLayout } from './saved-layouts.ts';

/** Saves the layout on the server: a published one never changes, so what was made of it is saved as another version. */
export function SaveLayoutButton() {
  const latest = useLatestFlexLayout();
  const { refetch } = useSavedLayouts(latest().intendedFor);
  const add = useAddLayout();
  const update = useUpdateLayout();
  const [isAskingVersion, setAskingVersion] = useState(false);
  const [isAskingFirst, setAskingFirst] = useState(false);
  const [isSaving, startSaving] = useTransition();

  async function save(isAgreed = false) {
    // Somebody may have published or deleted it since it was loaded.
    const { data, error } = await refetch();
    if (error || !data) return showFailure('Unable to update plot configuration', reasonOf(error));
    const { layoutConfig, intendedFor, setCurrentLayoutIsUnsaved } = latest();
    const known = data.find(({ _id }) => _id === layoutConfig._id);
    // Left here by somebody else, whose it stays: this person saves a copy, and goes on with that.
    const isOfAnother = !!known && !isVisible(known);
    const saved = isOfAnother ? undefined : known;
    if (saved?.isPublic) return setAskingVersion(true);
    if (saved && !isAgreed && isSavedByOthers(intendedFor, saved)) return setAskingFirst(true);
    const copy = renewLayoutNodeIds(structuredClone(layoutConfig));
    if (saved) {
      // Only what was arranged here: name and targets are changed elsewhere.
      await update({ id: saved._id, record: { model: copy.model } });
      rememberSavedLayout(intendedFor, { _id: saved._id, model: copy.model });
    } else {
      const answer = await add({ record: { ...omit(copy, ['_id', 'authorID']), isPublic: false } });
      const id = answer.addFlexLayoutConfig?.recordId;
      if (id) rememberSavedLayout(intendedFor, { _id: id, model: copy.model });
      if (id && isOfAnother) {
        const { layoutConfig: newest, setLayoutConfig } = latest();
        if (newest._id === layoutConfig._id) setLayoutConfig({ ...newest, _id: id, authorID: getUserID() });
      }
    }
    // Not what was changed while it was on its way.
    if (latest().layoutConfig.model === layoutConfig.model) setCurrentLayoutIsUnsaved(false);
  }
  const start = (isAgreed?: boolean) => startSaving(async () => void (await save(isAgreed).catch(() => {})));
  return (
    <>
      <IconButton icon={Save} label="Save config" disabled={isSaving} onClick={() => start()} />
      <ModalConfirm
        open={isAskingFirst}
        setOpen={setAskingFirst}
        confirmButtonLabel="Save mine"
        onConfirm={() => {
          setAskingFirst(false);
          start(true);
        }}
      >
        Somebody else has changed this layout since you opened it. Saving yours takes those changes back.
      </ModalConfirm>
      {isAskingVersion && <NewVersionModal open setOpen={setAskingVersion} />}
    </>
  );
}
