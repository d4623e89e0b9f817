/*
 * Turns an event into the text of a file and such a text back into an event. Both directions pass
 * through eventFileSchema, so what is exported satisfies the same rules that an import is checked
 * against. Failures come back as values: undefined for an event that can't be written, and an
 * error text with a line for a file that can't be read.
 */
import type { EventInSeasonVars } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { type EventFile, eventFileSchema } from './full-event.ts';
import { lineOf } from './json-lines.ts';

export const eventFileName = (name: string) => `${name.trim().replaceAll(' ', '-')}.json`;

/** The content of an event's file; nothing when the event lacks what a file must hold. */
export function eventFileText(event: EventInSeasonVars): string | undefined {
  // The file has its own member names, such as eventNumber for NEventSeason. A missing number
  // becomes 0 and a missing short name becomes empty, both of which the schema refuses.
  const { success, data } = eventFileSchema.safeParse({
    eventName: event.name,
    eventType: event.eventType,
    eventNumber: event.NEventSeason ?? 0,
    sessions: (event.sessions ?? []).filter(notNullish).map((session) => ({
      sessionName: session.name,
      shortName: session.shortName ?? '',
      sessionType: session.sessionType,
      tSessionStart: session.tSessionStart,
      tSessionEnd: session.tSessionEnd,
    })),
    tEventStart: event.tEventStart,
    tEventEnd: event.tEventEnd,
  });
  return success ? JSON.stringify(data, null, 2) : undefined;
}

/** Reads an event's file, or says what is wrong with it and where. */
export function readEventFile(text: string): { event: EventFile } | { error: string } {
  let content: unknown;
  try {
    content = JSON.parse(text);
  } catch (error) {
    return { error: `This is no JSON: ${(error as Error).message}` };
  }
  const { data, error } = eventFileSchema.safeParse(content);
  if (data) return { event: data };
  // Only the first issue is reported, even when the schema finds several.
  const [{ path, message }] = error.issues;
  // Looking up the line needs valid JSON, which the successful parse above ensures. An empty path
  // means that the content as a whole is wrong, as with a list in place of an object.
  return { error: `Line ${lineOf(text, path)}, ${path.join(' ') || 'whole file'}: ${message}` };
}
