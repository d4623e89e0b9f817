import { showPrimaryNotification } from './notifications.tsx';

/** Pages that came over plain http can't reach the clipboard, and a browser may forbid it. */
export async function copyText(text: string) {
  try {
    await navigator.clipboard.writeText(text);
    showPrimaryNotification('Your text is in the clipboard');
  } catch {
    showPrimaryNotification('Select the text and copy it with Ctrl+C');
  }
}
