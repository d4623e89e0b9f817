/*
 * Checks the helpers around uploads by calling them directly with made-up files and failures: the
 * wording of errors, the list that tracks running uploads, the filter for file types and the
 * reading of text files. No component is drawn and nothing is sent.
 */
import { expect, test, vi } from 'vitest';
import { readText } from './readText.ts';
import { isSupportedNonImageUpload, supportedNonImageUploadAcceptAttr } from './supportedUploads.ts';
import { UploadRefusal } from './uploadFile.ts';
import { uploadErrorMessage } from './uploadFileWithNotifications.ts';
import { dropRejectionMessage } from './useFileDropUpload.ts';
import { createUploadList, type UploadEntry } from './useUploadTracker.ts';

// Each row pairs a failure with the reason expected after the common prefix. The plain text sent
// with a 400 is passed on, while the HTML of the 502 and the JSON of the 401 stay out of the
// message.
test.each([
  [new UploadRefusal(413, ''), 'File is too large.'],
  [new UploadRefusal(400, 'No pictures of pictures'), 'No pictures of pictures'],
  [
    new UploadRefusal(502, '<!DOCTYPE html><title>Bad gateway</title>'),
    'Server is temporarily unavailable. Please try again later.',
  ],
  [new UploadRefusal(401, '{"error":"jwt expired"}'), 'Not authorized. Please log in again.'],
  [new UploadRefusal(418, ''), 'An unexpected error occurred. HTTP status: 418'],
  [new Error('Network Error'), 'Network error. Please check your connection.'],
  [new TypeError('x is undefined'), 'An unexpected error occurred.'],
])('%s is reported as %j', (failure, reason) => {
  expect(uploadErrorMessage(failure, 'a.png')).toBe(`Upload failed for "a.png": ${reason}`);
});

test('a cancelled upload is no news', () => {
  expect(uploadErrorMessage(new DOMException('', 'AbortError'), 'a.png')).toBeUndefined();
});

test('an upload list follows its files and ends what it started', () => {
  // An address stays in open until it is revoked, so the size of the set shows previews that were
  // not released.
  const previews = { made: 0, open: new Set<string>() };
  vi.stubGlobal(
    'URL',
    Object.assign(URL, {
      createObjectURL: () => {
        const address = `blob:${previews.made++}`;
        previews.open.add(address);
        return address;
      },
      revokeObjectURL: (address: string) => previews.open.delete(address),
    }),
  );
  let shown: readonly UploadEntry[] = [];
  const list = createUploadList((files) => {
    shown = files;
  });
  const [a, b] = ['a', 'b'].map((name) => list.addFile(new File(['text'], name)).id);
  // At 100 percent the entry is no longer "uploading" but "processing", and it is done only once
  // its status is set to "completed".
  list.updateProgress(a, 100);
  expect(shown.map(({ fileName, status }) => [fileName, status])).toEqual([
    ['a', 'processing'],
    ['b', 'uploading'],
  ]);
  list.updateFile(a, { status: 'completed' });
  list.removeFile(b);
  // Two previews were made; removing b released its own, and that of the completed a stays open.
  expect([list.anyFilesUploading(), previews.open.size]).toEqual([false, 1]);

  // The signal is fetched before clearing, which aborts it; asking afterwards gives a controller
  // that can serve new uploads.
  const { signal } = list.getAbortController();
  list.clearAllFiles();
  expect([shown.length, previews.open.size, signal.aborted]).toEqual([0, 0, true]);
  expect(list.getAbortController().signal.aborted).toBe(false);
});

test('refused files are reported with every reason', () => {
  const file = new File([''], 'laps.xlsx', { type: 'application/vnd.ms-excel' });
  // All three carry the same message, but only the unknown code "other" shows it; the known ones
  // have a wording of their own.
  const errors = ['file-invalid-type', 'too-many-files', 'other'].map((code) => ({ code, message: 'It is locked' }));
  expect(dropRejectionMessage({ file, errors })).toBe(
    'File "laps.xlsx" has an unsupported format (application/vnd.ms-excel). Too many files selected. File "laps.xlsx" was rejected: It is locked',
  );
});

test('videos and documents are told from pictures', () => {
  expect(supportedNonImageUploadAcceptAttr).toBe(
    'video/mp4,.mp4,video/x-msvideo,.avi,video/mpeg,.mpeg,video/ogg,.ogg,video/webm,.webm,application/pdf,.pdf',
  );
  // Only the exact MIME type counts, so a file whose type is empty is not supported.
  expect(['application/pdf', 'image/png', ''].map((type) => isSupportedNonImageUpload({ type }))).toEqual([
    true,
    false,
    false,
  ]);
});

// In the Windows row "ä" is the single byte 0xE4, which can't be followed by "m" in UTF-8: strict
// decoding fails and windows-1252 is used. The UTF-16 row is known by its first bytes, 0xFF 0xFE.
// Decoding drops the mark, so it is missing from the expected text.
test.each([
  ['UTF-8', Buffer.from('Dämpfer;1')],
  ['UTF-8 with its mark', Buffer.from('\ufeffDämpfer;1')],
  ['the alphabet of Windows', Buffer.from('Dämpfer;1', 'latin1')],
  ['UTF-16', Buffer.from('\ufeffDämpfer;1', 'utf16le')],
])('a list in %s keeps its letters', async (_, bytes) => {
  expect(await readText(new Blob([bytes]))).toBe('Dämpfer;1');
});
