// How long the queue of edits waits for what may be under way, in milliseconds. Times go by `performance.now()`: people and
// networks set the other clock. Each is worked out from those on which it relies.

/** After this time a request counts as cut off. */
export const TIMEOUT = 20_000;

/** What was cut off takes effect within this time, or far too late. Only then is it safe to look and to send again. */
export const PAUSE = 3_000;

/** A push may take as long. */
export const PUSH = 5_000;

/** After this time everything that was under way when a value was saved has arrived, pushes too. */
export const LATE = TIMEOUT + PUSH;

/** After this time a value that was sent has arrived, and what it has replaced has reached this window. */
export const REPLACED = 2 * LATE;

/** After this time a value that the server carries on has arrived in the later records, and they in their windows. */
export const CARRIED = REPLACED + 2 * PUSH;

/** So long a server or a proxy may keep a request that nobody waits for any more, and read it then. */
export const GIVEN_UP = 120_000;

/** A younger value is newer than what the server holds; an older one may have been overtaken. */
export const FRESH = 1_000;

export const pass = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
