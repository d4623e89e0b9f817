export const DISK_IS_FULL = "The server's disk is full, so nothing was saved.";

export const TOO_LARGE = 'This is too large to be saved.';

export const TOO_MANY = 'These are too many new records at once, so nothing was saved. Save them in several steps.';

export const NO_ROOM =
  "The server's memory is full, so nothing was saved. Delete what nobody needs, or have the server given more memory.";

/** What is wrong with the file of the records, in words that tell the way out. Other errors stay as they are. */
export function storeTrouble(error: unknown, path: string): unknown {
  const { code, message } = error as { code?: string; message?: string };
  const say = (text: string) => new Error(text, { cause: error });
  if (code === 'SQLITE_BUSY') {
    return say(`Another server is using the records in ${path}. End it first, or give this one a folder of its own.`);
  }
  // The second comes when there is no room for the first page.
  if (code === 'SQLITE_FULL' || code === 'SQLITE_IOERR_SHMSIZE') return say(DISK_IS_FULL);
  if (code === 'SQLITE_CORRUPT' || code === 'SQLITE_NOTADB' || error instanceof SyntaxError) {
    return say(
      `The records in ${path} are damaged. Put an older copy of this file in its place, or begin anew: ` +
        '"npm start -- --reset" replaces all records and files by fresh demo data.',
    );
  }
  // The library has no code for a file that can't be opened.
  const isClosed = code === 'SQLITE_READONLY' || code === 'SQLITE_CANTOPEN' || message?.startsWith('ConnectionFailed');
  return isClosed ? say(`The records in ${path} can't be opened. Does the file belong to another user?`) : error;
}
