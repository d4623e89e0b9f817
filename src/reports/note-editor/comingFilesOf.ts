import { memoize } from 'es-toolkit';
import { ComingFiles } from '../../ui/notes/comingFiles.ts';

/** The files on their way into a note, also while nobody has it open. */
export const comingFilesOf = memoize((_noteID: string) => new ComingFiles());
