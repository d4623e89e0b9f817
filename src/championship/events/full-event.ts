/*
 * Sets the rules for an event with its sessions, both as a file holds it and as it may be created,
 * and supplies the form values to start from. The stricter schema extends the file's, so an
 * imported event can still lack layouts and is completed in the form. Dates are turned into UTC
 * text before the rules compare them. The form's own types are looser than the schemas' results,
 * since fields are empty or null while someone fills them in.
 */
import { z } from 'zod';
import { EnumSessionType } from '../../api/generated/enumerations/EnumSessionType.ts';
import { millisecondsOf } from '../../domain/zones.ts';

/** Any text that the platform reads as a date, as UTC text. */
const instant = z.string({ error: 'Invalid date' }).transform((text, check) => {
  const milliseconds = millisecondsOf(text);
  // One fixed format makes the later comparisons work: texts such as 2027-05-01T09:00:00.000Z sort
  // in the order of their times, which dates with differing offsets would not.
  if (!Number.isNaN(milliseconds)) return new Date(milliseconds).toISOString();
  check.issues.push({ code: 'custom', message: 'Invalid date', input: text });
  // The issue added above makes the parse fail; NEVER only satisfies the type of the result.
  return z.NEVER;
});

/**
 * Missing, of the wrong type or empty, a text gets the same message.
 */
const filled = (message: string) => z.string({ error: message }).min(1, message);

/**
 * The end must be strictly later, so a session of no length is refused. The message is attached to
 * the end field, where the form can show it.
 */
const session = z
  .object({
    sessionName: filled('Session name is required'),
    shortName: filled('Short name is required'),
    sessionType: z.enum(EnumSessionType, { error: 'Please select a session type' }),
    tSessionStart: instant,
    tSessionEnd: instant,
  })
  .refine(({ tSessionStart, tSessionEnd }) => tSessionEnd > tSessionStart, {
    path: ['tSessionEnd'],
    message: 'Session end time must be after session start time',
  });

/**
 * Shared by both schemas: a file may leave the list out, but a list that is there can't be empty.
 */
const layouts = z.array(z.string()).min(1, 'At least one track/layout required');

/** An event with its sessions as a file holds it. The members are written in this order. */
export const eventFileSchema = z.object({
  eventName: filled('Event name is required'),
  eventType: filled('Event type is required'),
  eventNumber: z.number({ error: 'Event number is required' }).min(1, 'Event number is required'),
  sessions: z.array(session).min(1, 'At least one session required'),
  trackAndLayouts: layouts.optional(),
  tEventStart: instant,
  tEventEnd: instant,
});

export type EventFile = z.infer<typeof eventFileSchema>;

/** The same as it may be created: on a track, and with every session inside the event. */
export const fullEventSchema = eventFileSchema.extend({ trackAndLayouts: layouts }).superRefine((event, check) => {
  const refuse = (message: string, ...path: (string | number)[]) => check.addIssue({ code: 'custom', path, message });
  const { tEventStart, tEventEnd, sessions } = event;
  if (tEventEnd < tEventStart) refuse('End time must be after start time', 'tEventEnd');
  // The index becomes part of the path, as in sessions.1.tSessionEnd, so the message reaches the
  // right session's field.
  for (const [index, { tSessionStart, tSessionEnd }] of sessions.entries()) {
    if (tSessionStart < tEventStart)
      refuse('Session start time must be at or after event start time', 'sessions', index, 'tSessionStart');
    if (tSessionEnd > tEventEnd)
      refuse('Session end time must be at or before event end time', 'sessions', index, 'tSessionEnd');
  }
});

export type FullEvent = z.infer<typeof fullEventSchema>;

interface SessionValues {
  sessionName: string;
  shortName: string;
  /** Empty until it is chosen. */
  sessionType: EnumSessionType | '' | null;
  tSessionStart: string | null;
  tSessionEnd: string | null;
}

/** What the event setup form holds while it is filled in. */
export interface FullEventValues {
  eventName: string;
  eventType: string | null;
  eventNumber: number | null;
  trackAndLayouts: string[];
  tEventStart: string | null;
  tEventEnd: string | null;
  sessions: SessionValues[];
}

/**
 * Start and end are equal and the texts empty, so a new session doesn't pass the schema until it
 * has been filled in.
 */
export const newSession = (time: string | null): SessionValues => ({
  sessionName: '',
  shortName: '',
  sessionType: '',
  tSessionStart: time,
  tSessionEnd: time,
});

/**
 * The event and its one session share a single time, a schedule that moveUntouched recognises as
 * not yet touched. The number 0 is below the schema's minimum, so a real one has to be entered.
 */
export const newEvent = (time: string): FullEventValues => ({
  eventName: '',
  eventType: '',
  eventNumber: 0,
  trackAndLayouts: [],
  tEventStart: time,
  tEventEnd: time,
  sessions: [newSession(time)],
});
