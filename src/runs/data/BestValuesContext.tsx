/*
 * Provides the best lap and sector times of a session and of one contestant in it to the
 * components below. Two queries read the lists, and the first record of each counts. Each query is
 * paired with useLiveBestValues, which brings pushed records into the cached list under the same
 * name and variables. The four context values are then worked out from the two records.
 */
import { createContext, type ReactNode, use, useMemo } from 'react';
import { showListed } from '../../api/edits/showListed.ts';
import { showPushed } from '../../api/edits/showPushed.ts';
import { BestValuesAddedDriverDocument } from '../../api/generated/operations/BestValuesAddedDriver.ts';
import { BestValuesAddedSessionDocument } from '../../api/generated/operations/BestValuesAddedSession.ts';
import { useBestValuesDriverQuery } from '../../api/generated/operations/BestValuesDriver.ts';
import { useBestValuesSessionQuery } from '../../api/generated/operations/BestValuesSession.ts';
import { BestValuesUpdatedDocument } from '../../api/generated/operations/BestValuesUpdated.ts';
import type { BestValuesAddedSessionSubscription } from '../../api/generated/types.ts';
import type { Operation } from '../../api/operation.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { logger } from '../../frame/base/log.ts';

type BestValues = NonNullable<BestValuesAddedSessionSubscription['bestValuesAdded']>;

/**
 * One shared array, so that "no sectors" is the same object on each render. It has one entry, so
 * reading the first sector gives Infinity and not undefined.
 */
const NONE = [Number.POSITIVE_INFINITY];

/** In seconds; Infinity while there is none. */
export const noBestValues = {
  /** Of this contestant in the session. */
  bestLapSes: Number.POSITIVE_INFINITY,
  bestSecSes: NONE,
  /** Of everybody in the session. */
  bestLapAll: Number.POSITIVE_INFINITY,
  bestSecAll: NONE,
};

/**
 * Components outside a provider read these values, so a comparison with a real time still works.
 */
const BestValuesContext = createContext(noBestValues);

export const useBestValuesContext = () => use(BestValuesContext);

const bestLap = (values?: BestValues | null) => values?.fastestLap?.time ?? Number.POSITIVE_INFINITY;
/**
 * A sector without a time keeps its place: times of 30.1, null and 28.4 give [30.1, Infinity,
 * 28.4]. A missing or empty list gives NONE.
 */
const bestSectors = (values?: BestValues | null) =>
  values?.fastestSectors?.length
    ? values.fastestSectors.map((sector) => sector?.time ?? Number.POSITIVE_INFINITY)
    : NONE;

interface Scope {
  sessionID?: string | null;
  contestantID?: string | null;
}

/** Follows the first record of a cached list: its changes, and its arrival where there was none. */
function useLiveBestValues(
  entry: [string, object],
  added: Operation<BestValuesAddedSessionSubscription, { sessionID: string; contestantID?: string }>,
  scope: Scope,
  first?: BestValues | null,
) {
  const { sessionID, contestantID } = scope;
  const ofSession = { sessionID: sessionID ?? '' };
  // The empty session ID only satisfies the type, since the subscription is paused then.
  // contestantID is left out altogether for the list of the whole session.
  useSubscription(
    { query: added, variables: contestantID ? { ...ofSession, contestantID } : ofSession, pause: !sessionID },
    (_, { bestValuesAdded: record }) => {
      logger.log('subscription bestValuesAdded received data');
      // The server may tell of every record of the session; only one kind belongs into this list.
      const holds = (one: BestValues) => (one.contestantID ?? null) === (contestantID ?? null);
      // Missing and null count as the same. Without a contestant in scope only records without one
      // fit; with "c7" only those of "c7" do.
      if (record) showListed(record, [{ queryKey: entry, holds }]);
    },
  );
  // Changes are followed by the ID of the record, so this waits until there is a first one and
  // moves along when another takes its place.
  useSubscription(
    { query: BestValuesUpdatedDocument, variables: { bestValuesID: first?._id ?? '' }, pause: !first },
    (_, { bestValuesUpdated: record }) => {
      logger.log('subscription bestValuesUpdated received data');
      if (record) showPushed(record, [entry[0]]);
    },
  );
}

/** The best lap and sectors of a session, and of one contestant in it. */
export function BestValuesContextProvider({ sessionID, contestantID, children }: Scope & { children: ReactNode }) {
  // These objects serve as query variables and, below, as part of the cache entry. Empty strings
  // stand for missing IDs, and enabled keeps such queries from running.
  const ofSession = { sessionID: sessionID ?? '' };
  const ofContestant = { ...ofSession, contestantID: contestantID ?? '' };
  const session = useBestValuesSessionQuery(ofSession, { enabled: !!sessionID }).data?.bestValuesAll?.items?.[0];
  const contestant = useBestValuesDriverQuery(ofContestant, { enabled: !!sessionID && !!contestantID }).data
    ?.bestValuesAll?.items?.[0];

  // The name and variables have to match those of the query above, or pushed records would miss
  // the list that is read here.
  useLiveBestValues(['BestValuesSession', ofSession], BestValuesAddedSessionDocument, { sessionID }, session);
  // Without a contestant the session is dropped as well, which pauses the subscription. With the
  // session alone it would accept records of the whole session into the contestant's list.
  const scope = contestantID ? { sessionID, contestantID } : {};
  useLiveBestValues(['BestValuesDriver', ofContestant], BestValuesAddedDriverDocument, scope, contestant);

  // Keeps the same object until one of the records changes, so that other renders of the provider
  // don't redraw its readers.
  const values = useMemo(
    () => ({
      bestLapSes: bestLap(contestant),
      bestSecSes: bestSectors(contestant),
      bestLapAll: bestLap(session),
      bestSecAll: bestSectors(session),
    }),
    [contestant, session],
  );
  return <BestValuesContext value={values}>{children}</BestValuesContext>;
}
