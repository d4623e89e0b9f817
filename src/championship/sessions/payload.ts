/** A payload of any JSON value as text in a form; empty without one. */
export const payloadText = (payload: unknown) =>
  payload === null || payload === undefined ? '' : JSON.stringify(payload);

/** Null for an empty text. One that isn't JSON never gets here: its field refuses it. */
export const payloadOf = (text: string): unknown => (text.trim() ? JSON.parse(text) : null);
