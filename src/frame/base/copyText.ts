import { showPrimaryNotification } from './notifications.tsx';

/** Pages that came over plain http can't reach the clipboard. */
export const copyText = (text: string) =>
  navigator.clipboard
    ? navigator.clipboard.writeText(text).then(() => showPrimaryNotification('Your text is in the clipboard'))
    : showPrimaryNotification('Select the text and copy it with Ctrl+C');
