import type { MDXEditorMethods } from '@mdxeditor/editor';
import type { ClipboardEvent, DragEvent, RefObject } from 'react';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { ComingFiles } from './comingFiles.ts';
import { imageMarkdown, isImage, linkMarkdown, sortFiles } from './noteFiles.ts';
import { refuseFiles, refuseUnshown } from './refuseFiles.ts';

export interface NoteUploadHandlers {
  /** Stores a picture and gives its address, or an empty text after a failure. */
  imageUploadHandler?: (file: File) => Promise<string>;
  /** Stores a video or PDF and gives its name and address, or null after a failure. */
  fileUploadHandler?: (file: File) => Promise<{ name: string; url: string } | null>;
}

const aMoment = () => new Promise((resolve) => setTimeout(resolve));

/** Uploads what is put into a note. `frame` holds the editor, which may be built anew while an upload runs. */
export function useNoteFiles(
  frame: RefObject<HTMLElement | null>,
  editor: RefObject<MDXEditorMethods | null>,
  coming: ComingFiles,
  { imageUploadHandler, fileUploadHandler }: NoteUploadHandlers,
) {
  /** At the cursor, or at the end of the text while the focus is elsewhere. Resolves when it stands there. */
  async function insert(text: string) {
    const area = frame.current?.querySelector<HTMLElement>('[contenteditable]');
    if (!area) return;
    if (area.contains(document.activeElement)) editor.current?.insertMarkdown(text);
    else {
      area.focus();
      getSelection()?.selectAllChildren(area);
      getSelection()?.collapseToEnd();
      // The editor hears of a moved cursor a moment later.
      await aMoment();
      editor.current?.focus(() => editor.current?.insertMarkdown(text), { defaultSelection: 'rootEnd' });
    }
    await aMoment();
  }

  /** The editor itself would insert an empty picture after a failure, and lose one that comes when it was built anew. */
  async function storeImage(file: File) {
    const startedIn = editor.current;
    const address = await imageUploadHandler?.(file);
    if (!address) throw new Error(`The picture ${file.name} was not stored`);
    if (editor.current !== startedIn) coming.add(file, imageMarkdown).finish(address);
    return address;
  }

  /** Each stands where it was put from the first moment on, and is filled in when it is stored. */
  function attach(files: File[]) {
    const { images, attachments } = sortFiles(files);
    const uploads = [
      ...images.map((file) => ({
        ...coming.add(file, imageMarkdown),
        store: async () => imageUploadHandler?.(file),
      })),
      ...attachments.map((file) => ({
        ...coming.add(file, (url) => linkMarkdown({ name: file.name, url })),
        store: async () => (await fileUploadHandler?.(file))?.url,
      })),
    ];
    const inserted = insert(uploads.map(({ mark }) => mark).join('\n\n'));
    for (const { store, finish } of uploads) {
      // The handlers report those that failed.
      const stored = store().catch(() => undefined);
      void inserted.then(async () => finish(await stored));
    }
  }

  /** Takes over what the editor can't: other files than pictures, and pictures that come alone. */
  function takeFiles(event: DragEvent | ClipboardEvent, { files, items }: DataTransfer) {
    const given = [...files];
    const hasText = [...items].some(({ kind }) => kind === 'string');
    if (!given.length || (given.every(isImage) && hasText)) return;
    event.preventDefault();
    event.stopPropagation();
    const { images, attachments, unsupported } = sortFiles(refuseUnshown(given));
    refuseFiles(
      fileUploadHandler ? unsupported : [...attachments, ...unsupported],
      `only images${fileUploadHandler ? ', videos, and PDFs' : ''} are supported.`,
    );
    if (images.length && !imageUploadHandler)
      showErrorNotification("Images can't be added here — they were not attached.");
    attach([...(imageUploadHandler ? images : []), ...(fileUploadHandler ? attachments : [])]);
  }

  return { storeImage, attach, takeFiles };
}
