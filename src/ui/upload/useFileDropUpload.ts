/*
 * Sends dropped files one after another and keeps them in a tracked list until their record has an
 * id. A drop runs `uploadOne` for each file, which stores the server's `storageId` in the file's
 * entry; `addTargetIdToFiles` later waits for the entries to complete, attaches these ids and
 * empties the list. Both take the list's abort signal at their start, so clearing the list stops
 * them.
 */
import { useEffect, useRef, useState } from 'react';
import { useDropzone } from 'react-dropzone';
import { logger } from '../../frame/base/log.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { currentAddress } from '../notes/currentAddress.ts';
import { supportedUploadAccept } from './supportedUploads.ts';
import { setFilesTarget, type UploadTargetType } from './uploadFile.ts';
import { uploadFileWithNotifications } from './uploadFileWithNotifications.ts';
import { useUploadTracker } from './useUploadTracker.ts';

type Refusal = { file: File; errors: readonly { code: string; message: string }[] };

export const dropRejectionMessage = ({ file, errors }: Refusal): string => {
  const name = `File "${file.name}"`;
  const texts: Record<string, string> = {
    'file-too-large': `${name} is too large`,
    'file-invalid-type': `${name} has an unsupported format (${file.type || 'unknown type'})`,
    'too-many-files': 'Too many files selected',
    'file-too-small': `${name} is too small`,
  };
  // Codes without a text of their own show the message that came with them. Several errors are
  // joined: "File "a.bin" is too large. File "a.bin" has an unsupported format (unknown type)".
  return errors.map(({ code, message }) => texts[code] ?? `${name} was rejected: ${message}`).join('. ');
};

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** Files dropped for a record that may not exist yet: they are sent at once and attached after it has been saved. */
export function useFileDropUpload({ targetType }: { targetType: UploadTargetType }) {
  const { list, files, clearAllFiles, removeFile } = useUploadTracker();
  const isAttaching = useRef(false);
  const [isBusy, setIsBusy] = useState(false);
  // The effect returns `clearAllFiles` as its cleanup: unmounting or another target type cancels
  // what is running and frees the previews. `list` stays the same object between draws, so a mere
  // redraw clears nothing.
  useEffect(() => list.clearAllFiles, [list, targetType]);

  const showServerImage = (id: string, address: string) => {
    const image = new Image();
    // `updateFile` changes only an entry with this id, so a picture that loads after its entry was
    // removed does no harm.
    image.onload = () => list.updateFile(id, { serverImageLoaded: true });
    image.onerror = () => logger.warn('Failed to load server thumbnail, keeping local preview');
    image.src = address;
  };

  async function uploadOne(file: File, signal: AbortSignal) {
    const { id } = list.addFile(file);
    try {
      const { storageId, thumbnailUrl: address } = await uploadFileWithNotifications({
        file,
        targetType,
        // At 100 percent the entry becomes "processing", which still counts as uploading until the
        // server has answered and "completed" is set below.
        onProgress: (percent) => list.updateProgress(id, percent),
        signal,
      });
      const thumbnailUrl = address ? currentAddress(address) : undefined;
      list.updateFile(id, { status: 'completed', storageId, thumbnailUrl });
      if (thumbnailUrl) showServerImage(id, thumbnailUrl);
    } catch (failure) {
      logger.error('error uploading file', failure);
      // The failure ends here, so the next file of the drop still gets its turn, and an entry that
      // can't complete doesn't keep `addTargetIdToFiles` waiting.
      list.removeFile(id);
    }
  }

  const dropzone = useDropzone({
    accept: supportedUploadAccept,
    onDropAccepted: async (accepted) => {
      // A ref, since the handler must see the change at once and not after the next draw. A file
      // dropped now could miss the gathering of ids and then be cleared unattached.
      if (isAttaching.current) return;
      // Taken once for the whole drop: `clearAllFiles` puts a new controller in place, and asking
      // again for each file would let the rest go on after a clearing.
      const { signal } = list.getAbortController();
      for (const file of accepted) if (!signal.aborted) await uploadOne(file, signal);
    },
    onDropRejected: (refused) => {
      for (const file of refused) showErrorNotification(dropRejectionMessage(file));
    },
  });

  /** Waits for the running uploads, attaches all files to the record and starts an empty list. */
  async function addTargetIdToFiles(targetId: string): Promise<void> {
    const { signal } = list.getAbortController();
    isAttaching.current = true;
    setIsBusy(true);
    try {
      while (!signal.aborted && list.anyFilesUploading()) await pause(1000);
      // Cleared while waiting: the promise resolves without anything having been attached.
      if (signal.aborted) return;
      // The empty array drops entries without an id: "a", undefined, "b" become ["a", "b"].
      const fileIds = list.getFiles().flatMap(({ storageId }) => storageId ?? []);
      await setFilesTarget({ targetId, fileIds, signal });
      // Reached only when attaching has succeeded. If it throws, the caller gets the error and the
      // list keeps its files for another try.
      list.clearAllFiles();
    } finally {
      isAttaching.current = false;
      setIsBusy(false);
    }
  }

  return {
    dropzone,
    files,
    isUploading: isBusy || list.anyFilesUploading(),
    clearAllFiles,
    removeFile,
    addTargetIdToFiles,
  };
}
