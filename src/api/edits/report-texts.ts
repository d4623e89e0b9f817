/*
 * Builds the paths of notes and debriefs in an event, and picks for an edit on such a path the
 * `Way` by which it is saved. The path carries all that tells the places apart: the page, the note
 * or the session is read back from fixed positions in it, so the builders and the readers have to
 * change together. `textView` adds the mode beside a text, which is worked out from the text
 * itself.
 */
import { memoize } from 'es-toolkit';
import { Report_UpdateEventDebriefNoteDocument } from '../generated/operations/Report_UpdateEventDebriefNote.ts';
import { Report_UpdateReportNoteDocument } from '../generated/operations/Report_UpdateReportNote.ts';
import { Report_UpdateSessionDebriefNoteDocument } from '../generated/operations/Report_UpdateSessionDebriefNote.ts';
import type { Edit } from './edit.ts';
import type { View, Way } from './kinds.ts';
import { type Fields, namedBy, type Path, valueAt } from './record-path.ts';

// Notes and debriefs of an event. A text is Markdown or a table, and goes to the server together with which of both it is.

const itemAt = memoize((list: string) => memoize((id: string): Path => [...list.split('.'), '$items', `_id=${id}`]));

/** pageOverview, notes, $items, _id=5f, text */
export const reportNotePath = (page: string, noteID: string, name: 'text' | 'title' | 'index'): Path => [
  ...itemAt(`${page}.notes`)(noteID),
  name,
];
export const eventDebriefPath: Path = ['debriefNotes'];
export const sessionDebriefPath = (sessionID: string): Path => [...itemAt('sessions')(sessionID), 'debriefNotes'];

/** A table is stored as JSON, which nobody writes into a note by hand. */
export function modeOf(text: unknown): 'markdown' | 'table' {
  // An empty value is Markdown too, and so is a table with a blank before its first brace.
  if (typeof text !== 'string' || !text.startsWith('{')) return 'markdown';
  try {
    const { columnWeights, rows } = JSON.parse(text);
    // Valid JSON is not enough: `{"rows":[]}` lacks the weights and stays Markdown.
    return Array.isArray(columnWeights) && Array.isArray(rows) ? 'table' : 'markdown';
  } catch {
    // Markdown such as "{see above" begins like a table, but cannot be parsed.
    return 'markdown';
  }
}

const modes: Readonly<Record<string, string>> = { text: 'mode', debriefNotes: 'debriefNotesMode' };

/** What stands beside a text follows from it. */
export const textView = (read: View['read']): View => ({
  read,
  derive(record, path) {
    const name = path[path.length - 1];
    return name in modes ? [[[...path.slice(0, -1), modes[name]], modeOf(valueAt(record, path))]] : [];
  },
  // The way back from `derive`: a path that ends on `mode` leads to the `text` beside it, and a
  // path that is no mode to nothing.
  sourcesOf: (_, path) =>
    Object.keys(modes)
      .filter((name) => modes[name] === path[path.length - 1])
      .map((name) => [...path.slice(0, -1), name]),
});

/**
 * Keyed by the last part of the path, so of two edits with the same name the later one wins.
 */
const valuesIn = (edits: readonly Edit[]): Fields =>
  Object.fromEntries(edits.map(({ path, value }) => [path[path.length - 1], value]));

/**
 * Counts on a page without a dot: page, notes, $items, _id=5f, name.
 */
const noteID = ({ path }: Edit) => namedBy(path[3])?._id ?? '';

const noteValue: Way = {
  document: Report_UpdateReportNoteDocument,
  readsFirst: true,
  target: noteID,
  // Looks for the note itself and not for the value in it, which may well be empty.
  misses: ({ path }, notes) =>
    valueAt(notes, path.slice(0, 4)) ? undefined : 'Somebody has removed this note meanwhile.',
  variables: (edits) => ({
    noteID: noteID(edits[0]),
    eventId: edits[0].id,
    page: edits[0].path[0],
    ...valuesIn(edits),
  }),
  isSaved: (answer) => !!answer?.updateReportNote?._id,
};
const noteText: Way = { ...noteValue, replacesNobody: true };

export const wayOfNote = ({ path }: Edit) => (path[4] === 'text' ? noteText : noteValue);

const eventDebrief: Way = {
  document: Report_UpdateEventDebriefNoteDocument,
  readsFirst: true,
  replacesNobody: true,
  variables: (edits) => ({ id: edits[0].id, ...valuesIn(edits) }),
  isSaved: (answer) => !!answer?.updateEvent?.recordId,
};

/** sessions, $items, _id=5f, debriefNotes */
const sessionID = ({ path }: Edit) => namedBy(path[2])?._id ?? '';

const sessionDebrief: Way = {
  document: Report_UpdateSessionDebriefNoteDocument,
  readsFirst: true,
  replacesNobody: true,
  target: sessionID,
  misses: ({ path }, event) => (valueAt(event, path.slice(0, 3)) ? undefined : 'This session does not exist any more.'),
  // The `id` is that of the session here, not that of the record as in the event's debrief.
  variables: (edits) => ({ id: sessionID(edits[0]), ...valuesIn(edits) }),
  isSaved: (answer) => !!answer?.updateSession?.recordId,
};

export const wayOfDebrief = ({ path }: Edit) => (path[0] === 'sessions' ? sessionDebrief : eventDebrief);
