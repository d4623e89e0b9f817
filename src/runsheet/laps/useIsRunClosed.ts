import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { drivenLaps, isClosed } from '../../domain/driven-laps.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useRunsBeside } from '../../runs/data/useRunsBeside.ts';
import { isOutLater } from './isOutLater.ts';

/** Whether nobody drives in the run around any more, also because the car has gone out again in a later session. */
export function useIsRunClosed(): boolean {
  const runs = useRunsBeside();
  const isClosedHere = useRunSheetContext(({ runSheet }) => !!runSheet && isClosed(runSheet, runs));
  // Few runs are left with laps that nobody drove.
  const isOpen = useRunSheetContext(
    ({ runSheet }) => !isClosedHere && drivenLaps(runSheet?.laps).length < (runSheet?.laps?.length ?? 0),
  );
  const sessionID = useRunSheetContext(({ runSheet }) => runSheet?.sessionID);
  const nextID = useRunSheetContext(({ runSheet }) => runSheet?.nextRunSheetID);
  const left = useRunSheetContext(({ runSheet }) =>
    [runSheet?.mFuelRunEnd, runSheet?.rSOCRunEnd, runSheet?.rEnergyRunEnd].join(),
  );
  const enabled = isOpen && !!nextID;
  const { data: isFollowed, refetch } = useQuery({
    queryKey: ['isOutLater', sessionID, nextID],
    queryFn: () => isOutLater(sessionID, nextID),
    enabled,
  });
  // The server hands on other amounts as soon as the car goes out again.
  useEffect(() => {
    if (enabled && left) void refetch();
  }, [enabled, left, refetch]);
  return isClosedHere || (isOpen && !!isFollowed);
}
