import type { Protocol } from './protocol.ts';

/** The window has no place in which the browser would say where a file went. */
export async function watchDownloads(protocol: Protocol, say: (text: string) => void) {
  const names = new Map<string, string>();
  protocol.on('Browser.downloadWillBegin', ({ guid, suggestedFilename }) => names.set(guid, suggestedFilename));
  protocol.on('Browser.downloadProgress', ({ guid, state, filePath }) => {
    if (state === 'inProgress') return;
    const name = names.get(guid);
    // The browser tells of one file several times.
    if (!names.delete(guid)) return;
    // It comes also where the person has thought better of it.
    if (state === 'canceled') return say(`${name} wasn't saved.`);
    // An older browser doesn't tell the place.
    say(filePath ? `Saved as ${filePath}` : `${name} was saved in your downloads folder.`);
  });
  await protocol.send('Browser.setDownloadBehavior', { behavior: 'default', eventsEnabled: true });
}
