import { useState } from 'react';
import { randomId } from '../../domain/randomId.ts';

export type UploadEntry = {
  id: string;
  fileName: string;
  mimeType: string;
  /** bytes */
  size: number;
  /** whole percent sent */
  progress: number;
  /** "processing": everything is sent, the server is at work */
  status: 'uploading' | 'processing' | 'completed';
  /** local address of the file's content */
  previewUrl: string;
  thumbnailUrl?: string;
  /** the server's thumbnail has been loaded and can take the preview's place */
  serverImageLoaded: boolean;
  storageId?: string;
};

/** One list of uploads. It always tells its latest state, also to uploads that were started many draws ago. */
export function createUploadList(onChange: (files: readonly UploadEntry[]) => void) {
  let files: readonly UploadEntry[] = [];
  let abortController = new AbortController();
  const set = (next: readonly UploadEntry[]) => {
    files = next;
    onChange(next);
  };
  const updateFile = (id: string, changes: Partial<UploadEntry>) =>
    set(files.map((file) => (file.id === id ? { ...file, ...changes } : file)));

  return {
    /** cancels every running upload of the list */
    getAbortController: () => abortController,
    getFiles: () => files,
    getFile: (id: string) => files.find((file) => file.id === id),
    anyFilesUploading: () => files.some((file) => file.status !== 'completed'),
    addFile(file: File) {
      const entry: UploadEntry = {
        id: randomId(),
        fileName: file.name,
        mimeType: file.type,
        size: file.size,
        progress: 0,
        status: 'uploading',
        previewUrl: URL.createObjectURL(file),
        serverImageLoaded: false,
      };
      set([...files, entry]);
      return { id: entry.id, previewUrl: entry.previewUrl };
    },
    updateFile,
    updateProgress: (id: string, progress: number) =>
      updateFile(id, { progress, status: progress >= 100 ? 'processing' : 'uploading' }),
    removeFile(id: string) {
      const gone = files.find((file) => file.id === id);
      if (!gone) return;
      URL.revokeObjectURL(gone.previewUrl);
      set(files.filter((file) => file !== gone));
    },
    clearAllFiles() {
      abortController.abort();
      abortController = new AbortController();
      for (const file of files) URL.revokeObjectURL(file.previewUrl);
      if (files.length) set([]);
    },
  };
}

export function useUploadTracker() {
  const [files, setFiles] = useState<readonly UploadEntry[]>([]);
  const [list] = useState(() => createUploadList(setFiles));
  return { ...list, list, files, abortController: list.getAbortController() };
}
