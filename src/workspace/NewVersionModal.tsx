import { omit } from 'es-toolkit';
import { InputFormField } from '../ui/older-form/InputFormField.tsx';
import { ModalForm } from '../ui/older-form/ModalForm.tsx';
import { useLatestFlexLayout } from './FlexLayoutContext.ts';
import { renewLayoutNodeIds } from './renewLayoutNodeIds.ts';
import { useAddLayout } from './saved-layouts.ts';

/** A published layout stays as it is: the changed one is saved beside it, with a version of its own. */
export function NewVersionModal({ open, setOpen }: { open: boolean; setOpen: (open: boolean) => void }) {
  const latest = useLatestFlexLayout();
  const add = useAddLayout();
  const isTaken = (version: unknown) =>
    (version ?? '') === (latest().layoutConfig.version ?? '') ? 'Version is already existing' : undefined;
  return (
    <ModalForm
      title="Config Published: Update Version Number?"
      open={open}
      setOpen={setOpen}
      initialValues={{ version: latest().layoutConfig.version ?? '' }}
      onSubmit={async ({ version }) => {
        const { layoutConfig, setCurrentLayoutIsUnsaved } = latest();
        const copy = renewLayoutNodeIds(structuredClone(layoutConfig));
        await add({ record: { ...omit(copy, ['_id', 'authorID']), version, isPublic: false } });
        setCurrentLayoutIsUnsaved(false);
        setOpen(false);
      }}
    >
      <InputFormField name="version" label="Version:" validate={isTaken} />
    </ModalForm>
  );
}
