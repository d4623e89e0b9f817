/*
 * Lets the user choose a tyre file through a hidden input, reads and parses it, and opens the
 * import dialog with the result. The parsed file is the state that decides whether the dialog is
 * shown: choosing a file sets it, closing the dialog clears it. The caller has to render
 * `elements`, because `choose` clicks the input in there.
 */
import { type ChangeEvent, useCallback, useRef, useState } from 'react';
import { logger } from '../../frame/base/log.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { readText } from '../../ui/upload/readText.ts';
import { GoodyearImportDialog } from './GoodyearImportDialog.tsx';
import { parseGoodyearTyreFile } from './parseGoodyearTyreFile.ts';

interface Receiver {
  contestantID?: string | null;
  eventID?: string | null;
  startNumber?: string | null;
  eventName?: string | null;
}

/** Tyres from a file of this maker: `choose`, always the same function, asks for it. `elements` is drawn beside the list that gets them. */
export function useGoodyearImport({ contestantID, eventID, startNumber, eventName }: Receiver) {
  const input = useRef<HTMLInputElement>(null);
  const [file, setFile] = useState<ReturnType<typeof parseGoodyearTyreFile>>();

  // The file is taken from the event before the first `await`, since React resets `currentTarget`
  // once the handler has returned.
  async function take({ currentTarget }: ChangeEvent<HTMLInputElement>) {
    const [chosen] = currentTarget.files ?? [];
    try {
      // Without a chosen file `text` is undefined, and an earlier result stays as it is.
      const text = chosen && (await readText(chosen));
      if (text !== undefined) setFile(parseGoodyearTyreFile(text, { startNumber, eventName }));
    } catch (error) {
      logger.error('Reading the tyre file failed', error);
      showErrorNotification('Could not read the tyre file');
    }
    // So that the same file can be chosen again.
    if (input.current) input.current.value = '';
  }

  const elements = (
    <>
      <input
        ref={input}
        type="file"
        hidden
        accept=".csv,.txt,text/csv,text/plain"
        aria-label="Tyre file"
        onChange={take}
      />
      {file && contestantID && (
        <GoodyearImportDialog
          file={file}
          contestantID={contestantID}
          eventID={eventID}
          onClose={() => setFile(undefined)}
        />
      )}
    </>
  );
  // The ref is read at the click, so the empty dependency list can't leave an outdated input
  // behind.
  return { choose: useCallback(() => input.current?.click(), []), elements };
}
