/*
 * Runs uploads whose entries stay listed only while they are under way. `upload` adds an entry,
 * feeds its progress and removes it at the end, giving the result or null. The effect's cleanup
 * cancels what is left when the target changes or the component goes, unless `outlivesPage` is
 * set.
 */
import { useEffect } from 'react';
import { logger } from '../../frame/base/log.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { UploadResult, UploadTargetType } from './uploadFile.ts';
import { uploadFileWithNotifications } from './uploadFileWithNotifications.ts';
import { useUploadTracker } from './useUploadTracker.ts';

interface Target {
  targetType: UploadTargetType;
  targetId?: string | null;
  outlivesPage?: boolean;
}

/** Uploads for one target; `files` holds those still running. They end with their target or their user, who is told. */
export function useTrackedUpload({ targetType, targetId, outlivesPage = false }: Target) {
  const { list, files } = useUploadTracker();
  useEffect(
    () => () => {
      if (outlivesPage) return;
      // Read before the clearing, which empties the list.
      const names = list.getFiles().map(({ fileName }) => fileName);
      list.clearAllFiles();
      if (names.length) showErrorNotification(`Not uploaded, since you went on before: ${names.join(', ')}`);
    },
    [list, targetType, targetId, outlivesPage],
  );

  async function upload(file: File): Promise<UploadResult | null> {
    const { id } = list.addFile(file);
    try {
      return await uploadFileWithNotifications({
        file,
        targetType,
        targetId,
        onProgress: (percent) => list.updateProgress(id, percent),
        signal: list.getAbortController().signal,
      });
    } catch (failure) {
      logger.error('Error uploading file:', failure);
      // The person has already been told by `uploadFileWithNotifications`; callers only need to
      // check for null, which also stands for a cancelled upload.
      return null;
    } finally {
      // Does nothing when a clearing has already taken the entry.
      list.removeFile(id);
    }
  }
  return { files, upload, isUploading: list.anyFilesUploading() };
}
