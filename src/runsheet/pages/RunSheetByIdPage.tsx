/*
 * Shows the run sheet whose id is in the address. The run is fetched first to learn its session
 * and contestant, which then feed the contexts that the sheet is rendered in. Until they are known
 * the contexts go without them.
 */
import { pick } from 'es-toolkit';
import { useParams } from 'react-router';
import { useGetRunSheetByIdQuery } from '../../api/generated/operations/GetRunSheetById.ts';
import type { GetRunSheetByIdQuery } from '../../api/generated/types.ts';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { useOwnSession } from '../../frame/pageSession.ts';
import { BestValuesContextProvider } from '../../runs/data/BestValuesContext.tsx';
import { useDeletedRun } from '../../runs/data/deleted-runs.ts';
import { SessionDriverContextProvider } from '../../runs/data/SessionDriverContext.tsx';
import { OuterDialogs } from '../../ui/dialog/OuterDialogs.tsx';
import { DeletedRun } from '../card/DeletedRun.tsx';
import { RunSheet } from '../card/RunSheet.tsx';

/** One run sheet by itself, whatever is selected elsewhere. */
export function RunSheetByIdPage() {
  // Without an id the page renders nothing. The id is also the key below, so that moving to
  // another run mounts a fresh `FollowedRunSheet` instead of keeping the state of the last one.
  const { id } = useParams();
  return (
    id && (
      <>
        <HiddenHeading />
        <FollowedRunSheet key={id} id={id} />
      </>
    )
  );
}

/**
 * Gives a falsy value when there is no such run; spread into the providers, that adds no props.
 */
const placeOf = ({ runSheet }: GetRunSheetByIdQuery) => runSheet && pick(runSheet, ['sessionID', 'contestantID']);

/** The car's other runs are followed with it: its fuel is added up from theirs. */
function FollowedRunSheet({ id }: { id: string }) {
  const { data: place } = useGetRunSheetByIdQuery({ id }, { select: placeOf });
  // A text here takes the place of the sheet.
  const deleted = useDeletedRun(id);
  useOwnSession(place?.sessionID);
  return (
    <SessionDriverContextProvider {...place}>
      <BestValuesContextProvider {...place}>
        <OuterDialogs>{deleted ? <DeletedRun text={deleted} /> : <RunSheet runSheetID={id} />}</OuterDialogs>
      </BestValuesContextProvider>
    </SessionDriverContextProvider>
  );
}
