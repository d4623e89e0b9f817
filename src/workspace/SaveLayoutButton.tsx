import { useTransition } from 'react';
import { reasonOf } from '../api/reasonOf.ts';
import { showFailure } from '../frame/base/notifications.tsx';
import { IconButton } from '../ui/Button.tsx';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { useOpening } from '../ui/dialog/useOpening.ts';
import { Save } from '../ui/icons.ts';
import { useLatestFlexLayout } from './FlexLayoutContext.ts';
import { isSavedByOthers, rememberSavedLayout } from './layout-defaults.ts';
import { NewVersionModal } from './NewVersionModal.tsx';
import { renewLayoutNodeIds } from './renewLayoutNodeIds.ts';
import { isVisible, useSavedLayouts, useUpdateLayout } from './saved-layouts.ts';
import { useSaveAsNewLayout } from './useSaveAsNewLayout.ts';

/** Saves the layout on the server: a published one never changes, so what was made of it is saved as another version. */
export function SaveLayoutButton() {
  const latest = useLatestFlexLayout();
  const { refetch } = useSavedLayouts(latest().intendedFor);
  const saveAsNew = useSaveAsNewLayout();
  const update = useUpdateLayout();
  const { isOpen: isAskingVersion, setOpen: setAskingVersion } = useOpening();
  const { isOpen: isAskingFirst, setOpen: setAskingFirst } = useOpening();
  const [isSaving, startSaving] = useTransition();

  async function save(isAgreed = false) {
    // Somebody may have published or deleted it since it was loaded.
    const { data, error } = await refetch();
    if (error || !data) return showFailure('Unable to update plot configuration', reasonOf(error));
    const { layoutConfig, intendedFor, setCurrentLayoutIsUnsaved } = latest();
    const known = data.find(({ _id }) => _id === layoutConfig._id);
    // Left here by somebody else, whose it stays: this person saves a copy.
    const saved = known && isVisible(known) ? known : undefined;
    if (!saved) return saveAsNew();
    if (saved.isPublic) return setAskingVersion(true);
    if (!isAgreed && isSavedByOthers(intendedFor, saved)) return setAskingFirst(true);
    const { model } = renewLayoutNodeIds(structuredClone(layoutConfig));
    // Only what was arranged here: name and targets are changed elsewhere.
    await update({ id: saved._id, record: { model } });
    rememberSavedLayout(intendedFor, { _id: saved._id, model });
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
        whileTyping="wait"
      >
        Somebody else has changed this layout since you opened it. Saving yours takes those changes back.
      </ModalConfirm>
      {isAskingVersion && <NewVersionModal open setOpen={setAskingVersion} />}
    </>
  );
}
