import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { isOutLater } from './isOutLater.ts';

/** Whether the car has gone out in a later session than that of the run around. Nobody asks the server unless `isAsked`. */
export function useIsOutLater(isAsked: boolean): boolean {
  const sessionID = useRunSheetContext(({ runSheet }) => runSheet?.sessionID);
  const nextID = useRunSheetContext(({ runSheet }) => runSheet?.nextRunSheetID);
  const left = useRunSheetContext(({ runSheet }) =>
    [runSheet?.mFuelRunEnd, runSheet?.rSOCRunEnd, runSheet?.rEnergyRunEnd].join(),
  );
  const enabled = isAsked && !!nextID;
  const { data: isOut, refetch } = useQuery({
    queryKey: ['isOutLater', sessionID, nextID],
    queryFn: () => isOutLater(sessionID, nextID),
    enabled,
  });
  // The server hands on other amounts as soon as the car goes out again.
  useEffect(() => {
    if (enabled && left) void refetch();
  }, [enabled, left, refetch]);
  return isAsked && !!isOut;
}
