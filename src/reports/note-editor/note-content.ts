export type NoteMode = 'markdown' | 'table';

/** A table is kept as JSON in the text. */
export interface NoteContent {
  text: string;
  mode: NoteMode;
}

export const toNoteMode = (mode: unknown): NoteMode => (mode === 'table' ? 'table' : 'markdown');

export const isSameNote = (one: NoteContent, other: NoteContent) => one.text === other.text && one.mode === other.mode;
