import { getUrl } from '../../api/endpoints.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { UploadTargetType } from './uploadFile.ts';
import { useTrackedUpload } from './useTrackedUpload.ts';

type ImageTarget = {
  targetType: UploadTargetType;
  targetId?: string | null;
  /** The record doesn't exist yet: its screen attaches the pictures after saving it. */
  deferTarget?: boolean;
  /** Its screen takes in the picture though it has been left. */
  outlivesPage?: boolean;
};

/** For the pictures put into a note. The handler gives a stored picture's address, or an empty text after a failure. */
export function useImageUploadHandler({ targetType, targetId, deferTarget = false, outlivesPage }: ImageTarget) {
  const { files, upload, isUploading } = useTrackedUpload({
    targetType,
    targetId: deferTarget ? undefined : targetId,
    outlivesPage,
  });
  async function imageUploadHandler(file: File): Promise<string> {
    if (!targetId && !deferTarget) {
      showErrorNotification('Cannot upload image: No target ID provided');
      return '';
    }
    const result = await upload(file);
    return result ? getUrl().fileDownload(result.storageId) : '';
  }
  return { imageUploadHandler, uploadingImages: files, isUploading };
}
