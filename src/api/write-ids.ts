// A server may offer to do a write only once, however often it arrives. It says so under `extensions` of its answers, and
// from then on gets an id under `extensions` of each write.

export interface Offer {
  takesWriteIDs?: boolean;
}

export interface Identified {
  writeID?: string;
}

/**
 * Sign-in and passwords go without an id, since what is answered to a write that has one is kept for a day. `text` is the
 * name of an operation, or all of it.
 */
export const mayHaveID = (text: string) => !/login|password/i.test(text);
