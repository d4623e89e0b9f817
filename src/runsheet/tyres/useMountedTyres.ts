import { useMemo } from 'react';
import { corners } from '../../domain/corners.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';

/** The ids of the tyres on the car, corner by corner, empty where there is none. The same list until one changes. */
export function useMountedTyres(): readonly string[] {
  const ids = useRunSheetContext(({ runSheet }) =>
    corners.map((corner) => runSheet?.[`tyre${corner}`]?.tyreID ?? '').join(' '),
  );
  return useMemo(() => ids.split(' '), [ids]);
}
