/*
 * Shows the track's picture and lets the user replace or remove it, outside of any form. A chosen
 * file is checked, uploaded, and then its storage id is written to the track. Removing writes null
 * to the same field after a confirmation. Both writes name the track query for a refresh, so the
 * picture shown comes from the track's data and not from the chosen file. `progress` doubles as
 * the lock that keeps a second upload or a removal from starting meanwhile.
 */
import { useRef, useState } from 'react';
import { useParams } from 'react-router';
import { useUpdateTrackMutation } from '../../api/generated/operations/UpdateTrack.ts';
import { useWrite } from '../../api/useWrite.ts';
import { logger } from '../../frame/base/log.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { Section } from '../../records/Section.tsx';
import { Button } from '../../ui/Button.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { Trash2, Upload } from '../../ui/icons.ts';
import { currentAddress } from '../../ui/notes/currentAddress.ts';
import { isPicture } from '../../ui/upload/isPicture.ts';
import { uploadFileWithNotifications } from '../../ui/upload/uploadFileWithNotifications.ts';
import { useTrack } from './useTrack.ts';

/**
 * This only narrows what the file chooser offers; `isPicture` decides whether a file is taken.
 */
const imageTypes = 'image/jpg,image/jpeg,image/png,image/webp,image/gif,image/avif,image/svg+xml,image/heif';

const name = 'Track map image';

const DeleteTrackImageConfirmation = deleteConfirmation({
  title: 'Delete Track Image Confirmation',
  button: 'Delete Track Image',
  question: () => 'Are you sure you wish to delete the track image?',
  // Removing a picture is an update of the track, so the id that the dialog passes is turned into
  // an update that sets `trackPicture` to null.
  useMutation: (options) => {
    const { mutateAsync } = useUpdateTrackMutation(options);
    return { mutateAsync: ({ id }) => mutateAsync({ id, record: { trackPicture: null } }) };
  },
  done: 'Track image deleted',
  failed: 'Unable to delete track image',
  refresh: ['GetTrackInfo'],
});

/** The picture of the track that the path names. It is stored as soon as it is chosen. */
export function TrackMapImage() {
  const { id = '' } = useParams();
  // Undefined until the track is loaded, which also keeps the remove button disabled.
  const picture = useTrack(id).data?.trackPicture;
  const input = useRef<HTMLInputElement>(null);
  /** Percent, while an upload runs. */
  const [progress, setProgress] = useState<number>();
  const { isOpen: isDeleting, setOpen: setDeleting } = useOpening();
  // Compared with undefined because 0 percent is already a running upload.
  const isBusy = progress !== undefined;
  const update = useWrite({
    useMutation: useUpdateTrackMutation,
    done: 'Track updated',
    failed: 'Unable to update track',
    refresh: ['GetTrackInfo'],
  });

  async function upload(file: File) {
    // Set before the check, so the buttons are locked while the file is still being examined.
    setProgress(0);
    if (!(await isPicture(file))) {
      setProgress(undefined);
      return showErrorNotification(`"${file.name}" is no picture that can be shown`);
    }
    // The order matters: the track can only refer to the file by the id that the upload returns.
    // If the upload throws, the update isn't reached and the track keeps its former picture.
    try {
      const request = { file, targetType: 'track', targetId: id, onProgress: setProgress } as const;
      const { storageId } = await uploadFileWithNotifications(request);
      await update({ id, record: { trackPicture: storageId } });
    } catch (error) {
      // The error ends here, so the line after the block runs in either case and unlocks the
      // buttons.
      logger.error('Failed to upload track map image', error);
    }
    setProgress(undefined);
  }

  return (
    <Section title="Track Map Image" className="mt-2">
      <p className="text-muted">Upload single image. New upload replaces current track map image.</p>
      <div className="flex items-center gap-2">
        <input
          ref={input}
          type="file"
          accept={imageTypes}
          aria-label={name}
          className="hidden"
          onChange={({ currentTarget }) => {
            const [file] = currentTarget.files ?? [];
            // Without this, choosing the same file again would fire no change event. The file is
            // taken out first, since emptying the input also empties its list.
            currentTarget.value = '';
            if (file && !isBusy) void upload(file);
          }}
        />
        <Button icon={Upload} disabled={isBusy} onClick={() => input.current?.click()}>
          Upload image
        </Button>
        <Button icon={Trash2} destructive disabled={isBusy || !picture} onClick={() => setDeleting(true)}>
          Remove image
        </Button>
        {isBusy && <span role="status">Uploading... {progress}%</span>}
      </div>
      {picture ? (
        <a
          href={picture.url ? currentAddress(picture.url) : undefined}
          target="_blank"
          rel="noreferrer"
          className="w-fit"
        >
          <img
            src={picture.thumbnailUrl ? currentAddress(picture.thumbnailUrl) : undefined}
            alt={name}
            className="max-h-60 border border-line-soft bg-white"
          />
        </a>
      ) : (
        <p className="text-muted">No image uploaded.</p>
      )}
      {isDeleting && <DeleteTrackImageConfirmation open setOpen={setDeleting} row={{ _id: id }} />}
    </Section>
  );
}
