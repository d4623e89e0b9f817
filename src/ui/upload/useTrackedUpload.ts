import { useEffect } from 'react';
import { logger } from '../../frame/base/log.ts';
import type { UploadResult, UploadTargetType } from './uploadFile.ts';
import { uploadFileWithNotifications } from './uploadFileWithNotifications.ts';
import { useUploadTracker } from './useUploadTracker.ts';

/** Uploads for one target; `files` holds those still running. They end with their target or their user. */
export function useTrackedUpload({ targetType, targetId }: { targetType: UploadTargetType; targetId?: string | null }) {
  const { list, files } = useUploadTracker();
  useEffect(() => list.clearAllFiles, [list, targetType, targetId]);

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
      return null;
    } finally {
      list.removeFile(id);
    }
  }
  return { files, upload, isUploading: list.anyFilesUploading() };
}
