/*
 * Edits one entry of a tyre's history in a dialog, together with its pictures. The entry comes
 * from `useTyreHandlings`, becomes form values in `handlingToForm` and is followed by
 * `useFollowedRecord`. On submit the last known values and the typed ones go to `useMergedWrite`,
 * which can read the stored entry again and adds the finished uploads. After a successful save the
 * typed values become the known ones, the sent uploads leave the drop zone, and the refreshed
 * entry brings its pictures back as stored ones.
 */
import { useMemo } from 'react';
import { useForm } from 'react-hook-form';
import { fetcher } from '../../api/fetcher.ts';
import { GetTyreHandlingsForTyrePageDocument } from '../../api/generated/operations/GetTyreHandlingsForTyrePage.ts';
import { useUpdateTyreHandlingFromTyrePageMutation } from '../../api/generated/operations/UpdateTyreHandlingFromTyrePage.ts';
import type { UpdateTyreHandlingFromTyrePageMutationVariables } from '../../api/generated/types.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { DateTimeField } from '../../ui/form/DateTimeField.tsx';
import { ModalFormRHC } from '../../ui/form/ModalFormRHC.tsx';
import { TextareaField } from '../../ui/form/TextareaField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { UnitNumberField } from '../../ui/form/UnitNumberField.tsx';
import { useFollowedRecord } from '../../ui/form/useFollowedRecord.ts';
import { currentAddress } from '../../ui/notes/currentAddress.ts';
import { useFileDropUpload } from '../../ui/upload/useFileDropUpload.ts';
import { attachmentOf, type HandlingValues, handlingRecord, handlingToForm } from './handling-form.ts';
import { handlingsIn, type TyreHandling } from './handlings.ts';
import { PictureDropZone } from './PictureDropZone.tsx';
import { picturesOf } from './tyre-history.ts';
import { useTyreHandlings } from './useTyreHandlings.ts';
import { WearMarkers } from './WearMarkers.tsx';
import { UnitSelect, useWearUnit, useWeightUnit, weightUnits } from './wear-units.tsx';

/**
 * `_id` is the id of the handling, not of the tyre, and is looked up among the handlings of
 * `tyreID`.
 */
export interface HandlingRow {
  _id: string;
  tyreID: string;
  /**
   * Used as long as the list of handlings doesn't contain the entry.
   */
  handling: TyreHandling;
}

/** An entry of a tyre's history. It stays open after saving, for the next picture. */
export function TyreHandlingModal({ open, setOpen, row }: RowDialogProps<HandlingRow>) {
  // The inner component is mounted only while the dialog is open, so form values and uploads that
  // weren't saved are gone at the next opening.
  return open && <OpenModal row={row} close={() => setOpen(false)} />;
}

function OpenModal({ row, close }: { row: HandlingRow; close: () => void }) {
  // The list comes first, because a refresh after saving arrives there, while the row still holds
  // the entry as it was handed in. This is how new pictures get into the open dialog.
  const handling = useTyreHandlings(row.tyreID).find(({ id }) => id === row._id) ?? row.handling;
  // Memoized, so that `useFollowedRecord` gets the same object until the entry itself changes.
  const loaded = useMemo(() => handlingToForm(handling), [handling]);
  // React Hook Form takes `defaultValues` when the form is created. Later versions of the entry
  // reach it through `useFollowedRecord`.
  const form = useForm({ defaultValues: loaded });
  const { known, keepSaved } = useFollowedRecord(form, loaded);
  const { control, formState } = form;
  const [wearUnit, setWearUnit] = useWearUnit();
  const [weightUnit, setWeightUnit] = useWeightUnit();
  const upload = useFileDropUpload({ targetType: 'tyreHandlingAttachment' });
  // Only completed uploads are saved. Of three files with one still on its way, two go along and
  // the third stays in the drop zone for the next save.
  const pictures = upload.files.filter(({ status }) => status === 'completed');
  // The type arguments separate the form's values, the variables of the mutation, and the values
  // with `files` added, since pictures are not a field of the form.
  const { save, question } = useMergedWrite<
    HandlingValues,
    UpdateTyreHandlingFromTyrePageMutationVariables,
    HandlingValues & Pick<UpdateTyreHandlingFromTyrePageMutationVariables, 'files'>
  >({
    // Asks the server directly instead of taking the cached list, so that changes made elsewhere
    // are seen. Returns undefined when the tyre no longer has this entry.
    read: async () => {
      const answer = await fetcher(GetTyreHandlingsForTyrePageDocument, { mongoTyreId: row.tyreID })();
      const stored = handlingsIn(answer).find(({ id }) => id === row._id);
      return stored && handlingToForm(stored);
    },
    useMutation: useUpdateTyreHandlingFromTyrePageMutation,
    // Pictures are added beside the changes of the form. Without any there is no `files` key at
    // all.
    besides: () => (pictures.length ? { files: pictures.map(attachmentOf) } : {}),
    // `files` is split off first, since `handlingRecord` converts only the form's fields, and is
    // then passed next to them.
    variables: ({ files, ...changes }) => ({ id: row._id, ...handlingRecord(changes), files }),
    done: 'Tyre history entry saved',
    failed: 'Could not save the tyre history entry',
    refresh: ['GetTyreHandlingsForTyrePage'],
  });

  // A rejected save counts like one that returned false: the function stops, and typed values and
  // uploads stay for another try. `known.current` is read at submit, so the comparison starts from
  // the latest known entry. `pictures` is the list from the render that was submitted, so an
  // upload that completes during the save isn't removed.
  const onSubmit = form.handleSubmit(async (after) => {
    if (!(await save(known.current, after).catch(() => false))) return;
    keepSaved(after);
    // They belong to the entry from here on, which shows them.
    for (const { id } of pictures) upload.removeFile(id);
  });

  // Uploads in any status count as unsaved changes, even if no field was touched. `question`
  // stands beside the form dialog, so that it can appear while the dialog stays open.
  return (
    <>
      <ModalFormRHC
        title="Edit Tyre Handling Entry"
        open
        onClose={close}
        onSubmit={onSubmit}
        isDirty={formState.isDirty || upload.files.length > 0}
        formDefaultProps={{ loading: formState.isSubmitting }}
        className="w-240"
      >
        <div className="grid items-start gap-x-6 gap-y-2 lg:grid-cols-2">
          <div className="flex min-w-0 flex-col gap-2">
            <div className="grid grid-cols-[minmax(0,1fr)_15rem] gap-2">
              <TextField control={control} name="description" label="Description" />
              <DateTimeField control={control} name="handledAt" label="Date" />
            </div>
            <div className="flex items-end gap-2">
              <UnitNumberField
                control={control}
                name="tyreWeight"
                label="Tyre Weight"
                typedUnit={{ type: 'MASS', unit: weightUnit }}
                maxDecimals={2}
                textAlign="right"
              />
              <UnitSelect units={weightUnits} value={weightUnit} onChange={setWeightUnit} />
            </div>
            <TextareaField control={control} name="comments" label="Comments" rows={4} />
          </div>
          <WearMarkers control={control} lengthUnit={wearUnit} setLengthUnit={setWearUnit} wearLR />
        </div>
        <h3 className="mt-2 text-xs font-medium text-muted">Tyre Pictures</h3>
        <div className="grid grid-cols-3 gap-2">
          {picturesOf(handling).map(({ id, downloadUrl, thumbnailUrl, fileName }) => (
            <a
              key={id}
              href={downloadUrl ? currentAddress(downloadUrl) : undefined}
              target="_blank"
              rel="noreferrer"
              className="grid h-32 place-items-center overflow-hidden rounded-sm border border-line wrap-anywhere hover:border-accent"
            >
              {thumbnailUrl ? (
                <img src={currentAddress(thumbnailUrl)} alt={fileName ?? 'Tyre'} className="size-full object-cover" />
              ) : (
                (fileName ?? id)
              )}
            </a>
          ))}
        </div>
        <PictureDropZone {...upload} />
      </ModalFormRHC>
      {question}
    </>
  );
}
