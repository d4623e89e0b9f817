import { getAccess } from '../../api/endpoints.ts';

/** The kinds of record that a file belongs to. */
export type UploadTargetType =
  | 'track'
  | 'part'
  | 'issueComment'
  | 'tyreHandlingAttachment'
  | 'bopDocument'
  | 'sessionDebrief'
  | 'eventDebrief'
  | 'reportNote';

export type UploadRequest = {
  file: File;
  targetType: UploadTargetType;
  /** Without one the file is attached to its record later, by `setFilesTarget`. */
  targetId?: string | null;
  /** whole percent of the file that has been sent */
  onProgress?: (percent: number) => void;
  signal?: AbortSignal;
};

export type UploadResult = {
  storageId: string;
  name: string;
  thumbnailUrl?: string | null;
  /** bytes */
  size: number;
  mimeType: string;
};

/** The server has answered, but not with a stored file. */
export class UploadRefusal extends Error {
  override name = 'UploadRefusal';
  readonly status: number;
  readonly body: string;

  constructor(status: number, body: string) {
    super(`The server answered with status ${status}`);
    this.status = status;
    this.body = body;
  }
}

const cancelled = () => new DOMException('The upload was cancelled', 'AbortError');

/** Sends one file. It doesn't use fetch, which can't tell how much of a file has been sent. */
export function uploadFile({ file, targetType, targetId, onProgress, signal }: UploadRequest): Promise<UploadResult> {
  return new Promise((resolve, reject) => {
    if (signal?.aborted) return reject(cancelled());
    const request = new XMLHttpRequest();
    const { server, token } = getAccess();
    request.open('POST', server.fileUpload({ targetType, targetId: targetId ?? undefined }));
    request.withCredentials = true;
    if (token) request.setRequestHeader('authorization', token);

    request.upload.onprogress = ({ loaded, total }) => total && onProgress?.(Math.round((100 * loaded) / total));
    request.onerror = () => reject(new Error('Network Error'));
    request.onabort = () => reject(cancelled());
    request.onload = () => {
      const { status, responseText } = request;
      try {
        if (status < 200 || status > 299) throw new Error();
        resolve({ ...JSON.parse(responseText), size: file.size, mimeType: file.type });
      } catch {
        reject(new UploadRefusal(status, responseText));
      }
    };
    const cancel = () => request.abort();
    signal?.addEventListener('abort', cancel);
    request.onloadend = () => signal?.removeEventListener('abort', cancel);

    const body = new FormData();
    body.append('file', file);
    request.send(body);
  });
}

type FilesTarget = { targetId: string; fileIds: readonly string[]; signal?: AbortSignal };

/** Attaches stored files to a record that has just been saved. */
export async function setFilesTarget({ targetId, fileIds, signal }: FilesTarget): Promise<void> {
  if (!fileIds.length) return;
  const { server, token = '' } = getAccess();
  const response = await fetch(server.fileUploadSetTarget(encodeURIComponent(targetId)), {
    method: 'POST',
    credentials: 'include',
    headers: { authorization: token, 'content-type': 'application/json' },
    body: JSON.stringify({ fileIds }),
    signal,
  });
  if (!response.ok) throw new UploadRefusal(response.status, await response.text());
}
