import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { isShown } from './noteFiles.ts';

/** Says which files a note doesn't take, and why. */
export function refuseFiles(files: readonly File[], reason: string) {
  if (files.length) showErrorNotification(`Can't attach ${files.map(({ name }) => name).join(', ')}: ${reason}`);
}

/** The files without the photos that nobody would see in the note. */
export function refuseUnshown(files: readonly File[]): File[] {
  refuseFiles(
    files.filter((file) => !isShown(file)),
    "browsers can't show this kind of picture. JPEG, PNG, WebP, AVIF, GIF and SVG work.",
  );
  return files.filter(isShown);
}
