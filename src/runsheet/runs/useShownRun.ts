import { useState } from 'react';
import { isDeletedHere } from '../../runs/data/deleted-runs.ts';

interface Chosen {
  /** Which session and car it is. */
  place: string;
  runSheets: readonly { _id: string }[];
  chosenID?: string | null;
  /** Shown while none of the runs is chosen. */
  otherwise?: { _id: string };
}

/**
 * The id of the run to show among tabs. One that somebody else takes away stays until the person chooses another: nobody
 * shall go on typing in a run that has taken its place.
 */
export function useShownRun({ place, runSheets, chosenID, otherwise }: Chosen): string | undefined {
  const choice = `${place} ${chosenID}`;
  const [shown, setShown] = useState<{ choice: string; id?: string }>({ choice });
  const isThere = (id: string | null | undefined) => runSheets.some(({ _id }) => _id === id);
  if (shown.choice === choice && shown.id && !isThere(shown.id) && !isDeletedHere(shown.id)) return shown.id;
  const id = chosenID && isThere(chosenID) ? chosenID : otherwise?._id;
  if (shown.choice !== choice || shown.id !== id) setShown({ choice, id });
  return id;
}
