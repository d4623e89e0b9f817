/*
 * Downloads an event as a JSON file, or shows an error when the event lacks something that the
 * file must hold.
 */
import { downloadFile } from '../../frame/base/downloadFile.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { eventFileName, eventFileText } from './event-file.ts';
import type { EventRow } from './useSeasonEvents.ts';

export function exportEventFile(event: EventRow) {
  const text = eventFileText(event);
  // An event without a name doesn't get this far, because the schema refuses it and no text is
  // made.
  if (text) downloadFile(eventFileName(event.name ?? ''), text, 'application/json');
  else showErrorNotification(`Failed to export - ${event.name}`);
}
