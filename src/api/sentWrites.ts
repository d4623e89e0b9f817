// What is known of writes on their way. A connection may break after the server has done something and before it has
// answered: then the browser sends the request again by itself, and the person presses the button again. Both are the same
// write. A server that has offered it knows that by an id.
import { isEqualWith } from 'es-toolkit';
import { isConnected } from './connection.ts';
import { type Identified, mayHaveID, type Offer } from './write-ids.ts';

interface Made {
  readonly variables: unknown;
  readonly madeAt: number;
}

interface SentWrite extends Made {
  readonly document: string;
  readonly id: string;
  /** The server was there when it went out. */
  wentOut: boolean;
  isAnswered: boolean;
}

/** Addresses of servers that take ids. Others might refuse a request with a member that they don't know. */
const offering = new Set<string>();

export function hearOffer(server: string, { data, extensions }: { data?: unknown; extensions?: Offer }) {
  if (extensions?.takesWriteIDs) offering.add(server);
  else if (data) offering.delete(server);
}

export function bodyOf({ document: query, variables, id }: SentWrite, server: string) {
  const extensions: Identified = { writeID: id };
  return { query, variables, ...(offering.has(server) && mayHaveID(query) && { extensions }) };
}

const isMoment = (value: unknown, { madeAt }: Made) =>
  typeof value === 'string' && Math.abs(Date.parse(value) - madeAt) < 1000;

/** Are they equal but for the moment in which each was made? */
const isSame = (one: Made, other: Made) =>
  isEqualWith(one.variables, other.variables, (a, b) => (isMoment(a, one) && isMoment(b, other)) || undefined);

/** Writes without an answer, by the error that says so. */
const unanswered = new WeakMap<object, SentWrite>();
const writeOf = (error: unknown) => unanswered.get(Object(error));

/** Those that are being sent again. */
const repeated = new Set<SentWrite>();

export function beginWrite(document: string, variables: unknown): SentWrite {
  const made = { variables, madeAt: Date.now() };
  const known = [...repeated].find((one) => one.document === document && isSame(one, made));
  if (known) repeated.delete(known);
  const write = known ?? {
    ...made,
    document,
    id: crypto.getRandomValues(new Uint32Array(4)).join('-'),
    wentOut: false,
    isAnswered: false,
  };
  write.wentOut ||= isConnected();
  return write;
}

/** Remembers whether it came. */
export const answerTo = <Answer>(write: SentWrite | undefined, answer: Promise<Answer>) =>
  answer.then(
    (answer) => {
      if (write) write.isAnswered = true;
      return answer;
    },
    (error) => {
      if (write) unanswered.set(Object(error), write);
      throw error;
    },
  );

export const MAYBE_SAVED = 'The server has not answered. It may have saved this.';

/** The server may have done what has failed with this error. */
export const mayBeSaved = (error: unknown) => !!writeOf(error)?.wentOut;

/** What has failed with `error` is the same write when `send` sends it once more. */
export async function sendAgain<Answer>(error: unknown, send: () => Promise<Answer>): Promise<Answer> {
  const write = writeOf(error);
  if (!write) return send();
  repeated.add(write);
  try {
    return await send();
  } finally {
    repeated.delete(write);
  }
}

/**
 * Sends what a button or a dialog gives. After a lost answer, the same once more is the same write, made in the same
 * moment.
 */
export function pressable() {
  let last: (Made & { error: unknown }) | undefined;
  return async <Variables, Answer>(given: Variables, send: (variables: Variables) => Promise<Answer>) => {
    const now = { variables: given, madeAt: Date.now(), error: undefined };
    const press = last && isSame(last, now) ? last : now;
    last = undefined;
    try {
      return await sendAgain(press.error, () => send(press.variables as Variables));
    } catch (error) {
      // A press that fails before its write goes out again leaves that as unclear as it was.
      const lost = writeOf(error) ? error : press.error;
      if (writeOf(lost)?.isAnswered === false) last = { ...press, error: lost };
      throw error;
    }
  };
}
