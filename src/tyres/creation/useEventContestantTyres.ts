/*
 * Assigns tyres and tyre sets to an event, or takes them off, through one shared routine that is
 * given either the adding or the removing requests and texts. Tyres and sets go out as separate
 * requests, and their outcomes are judged together: the tyre queries are invalidated if something
 * changed or failed, and then at most one message is shown here. A ref hands the current write
 * function to the memoized callbacks, so these depend on the contestant alone.
 */
import { useLayoutEffect, useMemo, useRef } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { AddTyreSetsToEventContestantDocument } from '../../api/generated/operations/AddTyreSetsToEventContestant.ts';
import { AddTyresToEventContestantDocument } from '../../api/generated/operations/AddTyresToEventContestant.ts';
import { RemoveTyreSetsFromEventContestantDocument } from '../../api/generated/operations/RemoveTyreSetsFromEventContestant.ts';
import { RemoveTyresFromEventContestantDocument } from '../../api/generated/operations/RemoveTyresFromEventContestant.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import {
  showErrorNotification,
  showPrimaryNotification,
  showSuccessNotification,
} from '../../frame/base/notifications.tsx';
import { invalidateTyreQueries } from '../invalidateTyreQueries.ts';

interface Chosen {
  eventID?: string | null;
  tyreIDs?: string[];
  tyreSetIDs?: string[];
}

type Place = Record<'contestantID' | 'eventID', string>;
/**
 * The answers are searched for an object whose `changed` is true. Strings, null and missing values
 * count as no change.
 */
type Answer = Readonly<Record<string, { changed?: boolean | null } | string | null | undefined>>;

/**
 * Has the same shape as `removing`, so that `change` can work with either.
 */
const adding = {
  tyres: (ids: Place & { tyreIDs: string[] }) => fetcher(AddTyresToEventContestantDocument, ids),
  sets: (ids: Place & { tyreSetIDs: string[] }) => fetcher(AddTyreSetsToEventContestantDocument, ids),
  changed: 'Assigned to the event',
  unchanged: 'Already assigned to this event',
};
const removing = {
  tyres: (ids: Place & { tyreIDs: string[] }) => fetcher(RemoveTyresFromEventContestantDocument, ids),
  sets: (ids: Place & { tyreSetIDs: string[] }) => fetcher(RemoveTyreSetsFromEventContestantDocument, ids),
  changed: 'Removed from the event',
  unchanged: 'Was not assigned to this event',
};

/** Does it change anything? */
const send = async (ask: () => Promise<Answer>) =>
  Object.values(await ask()).some((answer) => typeof answer === 'object' && answer?.changed);

/**
 * Puts tyres and sets of a contestant on an event, and takes them off. The user hears how it went; neither ever fails.
 * Both stay the same functions while they work.
 */
export function useEventContestantTyres(contestantID?: string | null) {
  const write = useWrite({ useMutation: inSteps(send), failed: 'Unable to change the tyres assigned to this event' });
  // The callbacks below outlive the render that made them. They read this ref when they are
  // called, and so use the newest `write` without having it as a dependency.
  const latest = useRef(write);
  // Without a dependency list this runs after every commit, before the browser paints.
  useLayoutEffect(() => {
    latest.current = write;
  });

  return useMemo(() => {
    const change =
      ({ tyres, sets, changed, unchanged }: typeof adding | typeof removing) =>
      async ({ eventID, tyreIDs = [], tyreSetIDs = [] }: Chosen) => {
        // An empty ID counts as missing too, and no request is sent.
        if (!contestantID || !eventID) return showErrorNotification('Select an event and a contestant first');
        const place = { contestantID, eventID };
        // Waits for both outcomes, where `Promise.all` would reject at the first failure and lose
        // the other result. An empty list puts a plain `false` here, which settles as fulfilled
        // and counts as no change.
        const answers = await Promise.allSettled([
          tyreIDs.length > 0 && latest.current(tyres({ ...place, tyreIDs })),
          tyreSetIDs.length > 0 && latest.current(sets({ ...place, tyreSetIDs })),
        ]);
        const isFailed = answers.some(({ status }) => status === 'rejected');
        // One change is enough: if the tyres were on the event already but a set was not, the
        // message is that of a change.
        const isChanged = answers.some((answer) => answer.status === 'fulfilled' && answer.value);
        // When one of two has failed, the lists still have to show what the other one has done.
        if (isChanged || isFailed) await invalidateTyreQueries();
        // The text for failures was given to `useWrite` above. A success message must not follow,
        // even if the other request changed something.
        if (isFailed) return;
        if (isChanged) showSuccessNotification(changed);
        else showPrimaryNotification(unchanged);
      };
    return { assignToEvent: change(adding), unassignFromEvent: change(removing) };
  }, [contestantID]);
}
