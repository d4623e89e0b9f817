/*
 * The dialog that creates or edits the BoP of one session. The stored record becomes form values,
 * `useFollowedRecord` ties the form to later versions of it, and on submit `useMergedWrite` gets
 * the last known values, the edited ones and a way to read the stored record. An uploaded report
 * file is put into the record first and linked to the BoP's id after saving, since a new BoP has
 * no id before. Copying from another session only fills the form.
 */
import { useMemo, useRef } from 'react';
import { FormProvider, useForm } from 'react-hook-form';
import { fetcher } from '../../api/fetcher.ts';
import { AddBopDocument } from '../../api/generated/operations/AddBop.ts';
import { UpdateBopDocument } from '../../api/generated/operations/UpdateBop.ts';
import type { CreateOneBopInput, FullBop } from '../../api/generated/types.ts';
import { sendChange } from '../../api/sendChange.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { ModalFormRHC } from '../../ui/form/ModalFormRHC.tsx';
import { useFollowedRecord } from '../../ui/form/useFollowedRecord.ts';
import { useFileDropUpload } from '../../ui/upload/useFileDropUpload.ts';
import { bopQueries } from '../record/bop-queries.ts';
import { type BopValues, bopRecord, bopToFormValues } from '../record/bop-values.ts';
import { readBop } from '../record/readBop.ts';
import { BopActions } from './BopActions.tsx';
import { BopFormBody } from './BopFormBody.tsx';
import type { IsHighlightEditable } from './HighlightColourField.tsx';

type StoredBop = { id?: string; record: CreateOneBopInput };

/**
 * The id decides: with one the record is updated, without one it is added.
 */
const useStoreBop = inSteps<StoredBop, unknown>(({ id, record }) =>
  id ? fetcher(UpdateBopDocument, { id, record })() : sendChange(AddBopDocument, { record }),
);

/**
 * A plain read, wrapped like a write to get its failure message and `isPending`.
 */
const useRead = inSteps(readBop);

/** Two people may have added the same car. */
const rules = { idFields: ['carSpec'] };

const compact = { size: 'sm', spacing: 'tight' } as const;

type BopEditorDialogProps = {
  sessionID: string;
  bop: FullBop | undefined;
  previousBop: FullBop | undefined;
  isHighlightEditable: IsHighlightEditable;
  onClose: () => void;
};

/** The limits of a session. Several people may enter them at once: each stores what they have changed. */
export function BopEditorDialog({ bop, isHighlightEditable, onClose, previousBop, sessionID }: BopEditorDialogProps) {
  const values = useMemo(() => bopToFormValues(bop), [bop]);
  const form = useForm<BopValues>({ defaultValues: values });
  const { known } = useFollowedRecord(form, values, rules);
  const uploads = useFileDropUpload({ targetType: 'bopDocument' });
  // A ref, because the id can change between opening and saving, and `variables` must see the
  // newest one without a redraw.
  const storedID = useRef(bop?._id);
  const { question, save } = useMergedWrite<BopValues, StoredBop, ReturnType<typeof bopRecord>>({
    ...rules,
    read: async () => {
      const stored = await readBop(sessionID);
      // Somebody may have created it meanwhile.
      storedID.current = stored?._id;
      return bopToFormValues(stored);
    },
    toRecord: bopRecord,
    // `sessionID` comes last, so it wins over anything of that name in the record.
    variables: (_, whole) => ({ id: storedID.current, record: { ...whole, sessionID } }),
    useMutation: useStoreBop,
    failed: 'Unable to save the BoP',
    refresh: bopQueries,
  });

  const onSubmit = form.handleSubmit(async (edited) => {
    // The first file with a `storageId` counts; one without it has nothing to refer to yet.
    const uploaded = uploads.files.find(({ storageId }) => !!storageId);
    const bopFile = uploaded
      ? { id: uploaded.storageId ?? null, name: uploaded.fileName, mimeType: null, url: null, thumbnailUrl: null }
      : edited.bopFile;
    try {
      // A falsy result leaves the dialog open with all that was typed.
      if (!(await save(known.current, { ...edited, bopFile }))) return;
      // Read back only when a file was uploaded, as the id of a BoP that was just added is known
      // only to the server.
      const stored = uploaded && (await readBop(sessionID));
      if (stored) await uploads.addTargetIdToFiles(stored._id);
    } catch {
      // The person has read why, and everything is still there.
      return;
    }
    onClose();
  });

  const copy = (source: FullBop) => {
    // An upload that stayed would win over the copied `bopFile` on submit.
    uploads.clearAllFiles();
    // The defaults stay as they were, so copied values that differ from them count as edits and
    // the form becomes dirty.
    form.reset(bopToFormValues(source), { keepDefaultValues: true });
  };
  const readPrevious = useWrite({ useMutation: useRead, failed: 'Unable to read the previous BoP' });
  const previousID = previousBop?.sessionID;
  // Somebody may have changed it since this dialog was opened.
  const copyPrevious = async (sessionID: string) => {
    // `useWrite` has already reported the failure; undefined then leaves the form untouched.
    const source = await readPrevious(sessionID).catch(() => undefined);
    if (source) copy(source);
  };
  // Read during render, because react-hook-form tracks only those parts of `formState` that are
  // accessed.
  const { isDirty, isSubmitting } = form.formState;
  // What is typed meanwhile would be lost.
  const isBusy = isSubmitting || readPrevious.isPending;
  return (
    <>
      <ModalFormRHC
        open
        fullWidth
        title={bop ? 'Edit existing BoP' : 'Add new BoP'}
        testId="bop"
        onClose={onClose}
        onSubmit={onSubmit}
        isDirty={(isDirty || uploads.files.length > 0) && !isSubmitting}
        // A ring in each of forty fields would say no more.
        formDefaultProps={{ ...compact, disabled: isBusy }}
        confirmButtonDisabled={uploads.isUploading || isBusy}
      >
        <FormProvider {...form}>
          <BopActions
            sessionID={sessionID}
            copy={copy}
            copyPrevious={previousID ? () => void copyPrevious(previousID) : undefined}
            bopID={bop?._id}
          />
          <BopFormBody uploads={uploads} isHighlightEditable={isHighlightEditable} />
        </FormProvider>
      </ModalFormRHC>
      {question}
    </>
  );
}
