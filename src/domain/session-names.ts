import { notNullish } from './guards.ts';

type Maybe<Value> = Value | null | undefined;
type Named = { name?: string | null };

export interface NamedSession extends Named {
  _id?: string | null;
  shortName?: string | null;
  event?: Maybe<Named & { _id?: string | null; season?: Maybe<Named & { raceSeries?: Maybe<Named> }> }>;
}

const joined = (...words: Maybe<string>[]) => words.filter(Boolean).join(' ');

/**
 * What to call things that stand beside each other, by their ids: the first of the ways to call them that tells each one
 * from all others.
 */
export function distinctNames<Thing extends { _id?: string | null }>(
  things: readonly Maybe<Thing>[],
  ...ways: ((thing: Thing) => string)[]
): ReadonlyMap<string, string> {
  const byID = new Map(things.filter(notNullish).map((thing) => [thing._id ?? '', thing]));
  const spelled = ways.map((way) => [...byID.values()].map(way));
  return new Map(
    [...byID.keys()].map((id, place) => {
      const own = spelled.find((names) => names.filter((name) => name === names[place]).length === 1);
      return [id, own?.[place] ?? `${spelled.at(-1)?.[place]} (${place + 1})`];
    }),
  );
}

/** The names of the events of these sessions, by their ids. Last year's may be called the same. */
export const eventNames = (sessions: readonly Maybe<NamedSession>[]): ReadonlyMap<string, string> =>
  distinctNames(
    sessions.map((session) => session?.event),
    ({ name }) => name ?? '',
    ({ name, season }) => joined(season?.raceSeries?.name, season?.name, name),
  );

/** Puts the name of its event before what a session is called, where there are sessions of several events. */
export function withEvents(sessions: readonly Maybe<NamedSession>[]) {
  const names = eventNames(sessions);
  return ({ event }: NamedSession, text: Maybe<string>): string =>
    joined(names.size > 1 && event ? names.get(event._id ?? '') : '', text);
}

/** The names of sessions that are shown together, by their ids; short ones unless these are wanted whole. */
export function sessionNames(sessions: readonly Maybe<NamedSession>[], isWhole = false): ReadonlyMap<string, string> {
  const withEvent = withEvents(sessions);
  const short = (session: NamedSession) => withEvent(session, session.shortName || session.name);
  const whole = (session: NamedSession) => withEvent(session, session.name || session.shortName);
  return distinctNames(sessions, ...(isWhole ? [whole] : [short, whole]));
}

interface RunOfCar {
  contestant?: Maybe<{ _id?: string | null; startNumber?: string | number | null }>;
  contestantID?: string | null;
  session?: Maybe<NamedSession>;
}

/** The numbers of cars by the ids of their contestants: two series may have the same one. */
export const carNames = (runs: readonly Maybe<RunOfCar>[]): ReadonlyMap<string, string> =>
  distinctNames(
    runs.filter(notNullish).map(({ contestant, contestantID, session }) => ({
      _id: contestantID ?? contestant?._id,
      number: `${contestant?.startNumber ?? ''}`,
      season: session?.event?.season,
    })),
    ({ number }) => number,
    ({ number, season }) => joined(number, season?.raceSeries?.name),
    ({ number, season }) => joined(number, season?.raceSeries?.name, season?.name),
  );
