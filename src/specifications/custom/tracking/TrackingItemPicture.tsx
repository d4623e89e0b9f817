/*
 * Shows the picture of a tracking item and replaces or clears it, apart from the form around it. A
 * chosen file is checked by `refusalOfPicture`, read into a data URL, checked again and then
 * written into the record as text. Each refusal or failed read ends in a notification and leaves
 * the stored picture as it was. After a write, the refreshed query brings the new picture back
 * here.
 */
import { useState } from 'react';
import { useGetTrackingItemByIdForTrackingItemFieldsQuery } from '../../../api/generated/operations/GetTrackingItemByIdForTrackingItemFields.ts';
import { useUpdateTrackingItemMutation } from '../../../api/generated/operations/UpdateTrackingItem.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { showErrorNotification } from '../../../frame/base/notifications.tsx';
import { InfoModal } from '../../../ui/dialog/InfoModal.tsx';
import { FieldLabel } from '../../../ui/fieldLook.tsx';
import { ImagePicker } from './ImagePicker.tsx';
import { refusalOfPicture } from './refusalOfPicture.ts';

/** The picture that shows where on a part something is measured. It is stored as soon as it is chosen. */
export function TrackingItemPicture({ id }: { id: string }) {
  const { data } = useGetTrackingItemByIdForTrackingItemFieldsQuery({ id });
  // Undefined while loading and null without a picture; in both cases the preview and the clear
  // button are missing.
  const picture = data?.trackingItem?.measurementImage;
  // The first query feeds this component, the second the specification that contains the item;
  // both would show the old picture otherwise.
  const update = useWrite({
    useMutation: useUpdateTrackingItemMutation,
    failed: 'Unable to store the picture',
    refresh: ['GetTrackingItemByIDForTrackingItemFields', 'GetCustomSpecificationById'],
  });
  // Null clears the picture. The record names this one field alone, so unsaved changes in the form
  // are not sent along.
  const store = (measurementImage: string | null) => update.start({ id, record: { measurementImage } });

  // Size and type are checked before anything is read. The limit is 500 * 1024 = 512000 bytes: a
  // file of just that size passes, one byte more is refused.
  function choose(file: File) {
    const refusal = refusalOfPicture(file);
    if (refusal) return showErrorNotification(refusal);
    const reader = new FileReader();
    // Runs later, once the whole file has been read; `choose` has returned by then.
    reader.onload = () => {
      const url = String(reader.result);
      // The result starts with the type of the file, as in "data:image/png;base64,". Only text
      // that begins as an image is stored.
      if (url.startsWith('data:image/')) store(url);
      else showErrorNotification('Unsupported image format. Please select a standard image file.');
    };
    // `onload` doesn't run after a failed read, so nothing is written.
    reader.onerror = () => showErrorNotification(`"${file.name}" could not be read`);
    reader.readAsDataURL(file);
  }
  return (
    <div>
      <FieldLabel>Measurement Template Image (height should be 500px)</FieldLabel>
      <div className="flex items-center gap-2">
        {picture && <ImagePreview picture={picture} />}
        <ImagePicker
          label="Select Picture"
          isBusy={update.isPending}
          onChoose={choose}
          onClear={picture ? () => store(null) : undefined}
        />
      </div>
    </div>
  );
}

/** Small, until one clicks it. */
function ImagePreview({ picture }: { picture: string }) {
  // Each preview keeps its own state, and the dialog shows the same data at its natural size
  // without another request.
  const [open, setOpen] = useState(false);
  return (
    <>
      <button type="button" aria-label="Show image" title="Show image" onClick={() => setOpen(true)}>
        <img src={picture} alt="" className="h-12 max-w-32 border border-line-soft bg-white object-contain" />
      </button>
      <InfoModal open={open} setOpen={setOpen} modalGrowHorizontal>
        <img src={picture} alt="Measurement template" className="bg-white" />
      </InfoModal>
    </>
  );
}
