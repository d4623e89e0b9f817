import type { OpenValue } from '../../api/edits/edits.ts';
import { hoursOf } from './hours.ts';

/** What the hours of a project and day are read of, or the absence of a day. */
export interface HoursEntry {
  _id: string;
  absent?: boolean | null;
  tStart?: string | null;
  tEnd?: string | null;
  projectID?: string | null;
  approvedAt?: string | null;
}

/** The hours of one person. */
export interface Sheet {
  personID: string;
  /** The entries of a project and day. The first counts; there should be no other. */
  entriesAt: (projectID: string, day: string) => readonly HoursEntry[] | undefined;
  absenceOn: (day: string) => HoursEntry | undefined;
  /** Of all projects, also of those that are gone. */
  workedOn: (day: string) => number;
}

export const cellID = (personID: string, projectID: string, day: string) => `${personID} ${projectID} ${day}`;

/** `open` is what was typed here and isn't known to be stored yet. */
export function sheetOf(personID: string, entries: readonly HoursEntry[], open: readonly OpenValue[]): Sheet {
  const cells = new Map<string, HoursEntry[]>();
  const absences = new Map<string, HoursEntry>();
  for (const entry of entries) {
    if (entry.projectID) {
      const key = cellID(personID, entry.projectID, entry.tStart ?? '');
      const others = cells.get(key);
      if (others) others.push(entry);
      else cells.set(key, [entry]);
    } else if (entry.tStart && !absences.has(entry.tStart)) absences.set(entry.tStart, entry);
  }
  for (const { id, value: tEnd, refusal } of open) {
    const [ownerID, projectID, tStart] = id.split(' ');
    // An absence has taken along what was booked a moment before.
    if (refusal || ownerID !== personID || absences.has(tStart)) continue;
    const [first = { _id: '', projectID, tStart }, ...others] = cells.get(id) ?? [];
    cells.set(id, [first.tEnd === tEnd ? first : { ...first, tEnd }, ...others]);
  }
  return {
    personID,
    entriesAt: (projectID, day) => cells.get(cellID(personID, projectID, day)),
    absenceOn: (day) => absences.get(day),
    workedOn: (day) =>
      [...cells.values()].flat().reduce((sum, entry) => sum + (entry.tStart === day ? hoursOf(entry) : 0), 0),
  };
}

/** What a cell shows. */
export const hoursAt = (sheet: Sheet, projectID: string, day: string) =>
  hoursOf(sheet.entriesAt(projectID, day)?.[0] ?? {});

/** The same object until something changes there, for cells that redraw by themselves: the one entry, or several. */
export function cellOf(sheet: Sheet | undefined, projectID: string, day: string) {
  const entries = sheet?.entriesAt(projectID, day);
  return entries && entries.length > 1 ? entries : entries?.[0];
}

export const entriesIn = (cell: ReturnType<typeof cellOf>): readonly HoursEntry[] =>
  cell === undefined ? none : Array.isArray(cell) ? cell : [cell as HoursEntry];

const none: readonly HoursEntry[] = [];
