import type { MDXEditorMethods } from '@mdxeditor/editor';
import type { ClipboardEvent, DragEvent, RefObject } from 'react';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { imageMarkdown, isImage, linkMarkdown, sortFiles } from './noteFiles.ts';

export interface NoteUploadHandlers {
  /** Stores a picture and gives its address, or an empty text after a failure. */
  imageUploadHandler?: (file: File) => Promise<string>;
  /** Stores a video or PDF and gives its name and address, or null after a failure. */
  fileUploadHandler?: (file: File) => Promise<{ name: string; url: string } | null>;
}

/** What came of uploads that run at the same time; the handlers report those that failed. */
async function successes<Result>(uploads: (Promise<Result | null> | undefined)[]): Promise<NonNullable<Result>[]> {
  const results = await Promise.allSettled(uploads);
  return results.flatMap((result) => (result.status === 'fulfilled' && result.value ? [result.value] : []));
}

/** Says which files a note doesn't take, and why. */
export function refuseFiles(files: readonly File[], reason: string) {
  if (files.length) showErrorNotification(`Can't attach ${files.map(({ name }) => name).join(', ')}: ${reason}`);
}

/** Uploads what is put into a note. `frame` holds the editor, which may be built anew while an upload runs. */
export function useNoteFiles(
  frame: RefObject<HTMLElement | null>,
  editor: RefObject<MDXEditorMethods | null>,
  { imageUploadHandler, fileUploadHandler }: NoteUploadHandlers,
) {
  /** At the cursor, or at the end of the text while the focus is elsewhere. */
  function insert(text: string) {
    const area = frame.current?.querySelector<HTMLElement>('[contenteditable]');
    if (!area || !text) return;
    if (area.contains(document.activeElement)) return editor.current?.insertMarkdown(text);
    area.focus();
    getSelection()?.selectAllChildren(area);
    getSelection()?.collapseToEnd();
    // The editor hears of a moved cursor a moment later.
    setTimeout(() =>
      editor.current?.focus(() => editor.current?.insertMarkdown(text), { defaultSelection: 'rootEnd' }),
    );
  }

  /** The editor itself would insert an empty picture after a failure, and lose one that comes when it was built anew. */
  async function storeImage(file: File) {
    const startedIn = editor.current;
    const address = await imageUploadHandler?.(file);
    if (!address) throw new Error(`The picture ${file.name} was not stored`);
    if (editor.current !== startedIn) insert(imageMarkdown(address));
    return address;
  }

  async function attach(files: File[]) {
    const { images, attachments } = sortFiles(files);
    const addresses = await successes(images.map((file) => imageUploadHandler?.(file)));
    const links = await successes(attachments.map((file) => fileUploadHandler?.(file)));
    const entries = [...addresses.map(imageMarkdown), ...links.map(linkMarkdown)];
    insert(entries.join('\n\n'));
  }

  /** Takes over what the editor can't: other files than pictures, and pictures that come alone. */
  function takeFiles(event: DragEvent | ClipboardEvent, { files, items }: DataTransfer) {
    const given = [...files];
    const hasText = [...items].some(({ kind }) => kind === 'string');
    if (!given.length || (given.every(isImage) && hasText)) return;
    event.preventDefault();
    event.stopPropagation();
    const { images, attachments, unsupported } = sortFiles(given);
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
