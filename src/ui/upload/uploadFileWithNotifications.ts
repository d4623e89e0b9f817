/*
 * Wraps a single upload so that its outcome is put into words for the person. The request goes to
 * `uploadFile`; a success is announced with the file's name, while a failure passes through
 * `uploadErrorMessage`, which picks its text from the server's answer, the status or the kind of
 * error. Callers still get the result or the thrown failure.
 */
import { showErrorNotification, showSuccessNotification } from '../../frame/base/notifications.tsx';
import { UploadRefusal, type UploadRequest, type UploadResult, uploadFile } from './uploadFile.ts';

const unavailable = 'Server is temporarily unavailable. Please try again later.';
const statusTexts: Record<number, string> = {
  400: 'Bad request.',
  401: 'Not authorized. Please log in again.',
  413: 'File is too large.',
  500: 'Internal server error.',
  502: unavailable,
  503: unavailable,
  504: unavailable,
};

/** What the server says in words; pages and records are not for people. */
function plainText(body: string) {
  const text = body.trim();
  // A body that starts as a page or as JSON gives an empty text, so that `reasonOf` falls back to
  // the status: `{"code":7}` with 413 reads "File is too large.", while a plain "Disk quota
  // reached" is shown as it stands.
  return /^(<!doctype|<html|[{[])/i.test(text) ? '' : text;
}

function reasonOf(failure: unknown): string {
  if (failure instanceof UploadRefusal)
    return (
      plainText(failure.body) ||
      (statusTexts[failure.status] ?? `An unexpected error occurred. HTTP status: ${failure.status}`)
    );
  // `uploadFile` rejects with exactly this message when the request gets no answer.
  const isNetwork = failure instanceof Error && /Network Error|ERR_NETWORK/.test(failure.message);
  return isNetwork ? 'Network error. Please check your connection.' : 'An unexpected error occurred.';
}

/** Nothing for an upload that was cancelled. */
export const uploadErrorMessage = (failure: unknown, fileName: string): string | undefined =>
  (failure as Error | undefined)?.name === 'AbortError'
    ? undefined
    : `Upload failed for "${fileName}": ${reasonOf(failure)}`;

/** Sends a file and says how it went; a failure is passed on as well. */
export async function uploadFileWithNotifications({
  showNotifications = true,
  ...request
}: UploadRequest & { showNotifications?: boolean }): Promise<UploadResult> {
  try {
    const result = await uploadFile(request);
    if (showNotifications) showSuccessNotification(`File "${request.file.name}" uploaded successfully`);
    return result;
  } catch (failure) {
    const message = uploadErrorMessage(failure, request.file.name);
    // A cancelled upload has no message, so nothing is shown, but it is still thrown below:
    // callers have to catch it too.
    if (showNotifications && message) showErrorNotification(message);
    throw failure;
  }
}
