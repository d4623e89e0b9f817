import { queryClient } from '../../api/queryClient.ts';

const offeredTyres = [
  'GetContestantTyreSetsAtEvent',
  'GetContestantTyresAtEvent',
  'GetTyreInfosByIds',
  'GetRunPlansForEventTyreMileageContext',
];

/** Milliseconds. Whoever passes through the choices by key asks once. */
const FRESH = 1_000;

/** The tyres to choose from are read again when somebody comes to a choice: colleagues add and rename them meanwhile. */
export const readOfferedTyres = () =>
  queryClient.refetchQueries(
    {
      type: 'active',
      predicate: ({ queryKey: [name], state }) =>
        offeredTyres.includes(name as string) && Date.now() - state.dataUpdatedAt > FRESH,
    },
    // Nor does the next key give up an answer that is on its way.
    { cancelRefetch: false },
  );
