/*
 * Uploads a file and turns the answer into the name and download address that the editor puts into
 * the text, while passing on the list of running uploads.
 */
import { getUrl } from '../../api/endpoints.ts';
import type { UploadTargetType } from '../../ui/upload/uploadFile.ts';
import { useTrackedUpload } from '../../ui/upload/useTrackedUpload.ts';

/** For the videos and documents put into a note. */
export function useFileUploadHandler({ targetType }: { targetType: UploadTargetType }) {
  const { files, upload, isUploading } = useTrackedUpload({ targetType });
  async function fileUploadHandler(file: File) {
    const stored = await upload(file);
    // An upload without a result is handed on as it is, so no link is made for it.
    return stored && { name: stored.name, url: getUrl().fileDownload(stored.storageId) };
  }
  return { fileUploadHandler, uploadingFiles: files, isUploading };
}
