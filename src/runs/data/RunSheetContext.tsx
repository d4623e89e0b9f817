import { type ReactNode, useEffect, useMemo } from 'react';
import { createLive } from '../../frame/base/createLive.tsx';
import { logger } from '../../frame/base/log.ts';
import { noBestValues } from './BestValuesContext.tsx';
import type { RunSheet } from './run-sheet.ts';
import { isRunSheetEditable } from './run-sheet-rights.ts';
import { useRunSheet } from './useRunSheet.ts';

/** What the parts of a run sheet's card read. Times are in seconds. */
interface RunSheetView extends Partial<ReturnType<typeof useRunSheet>> {
  laps: NonNullable<ReturnType<typeof useRunSheet>['laps']>;
  loading: boolean;
  /** The run sheet to compare with. */
  previousRunSheet?: RunSheet | null;
  /** Only where the analysis panels show a run sheet: of which selection, beside which other, and with differences? */
  selectionScope?: string;
  compareRunSheet?: RunSheet | null;
  deltaViewOn?: boolean;
  /** May the signed-in person change it? Worked out once for all fields. */
  isEditable: boolean;
}

const { LiveProvider, useLive, useLatest } = createLive<RunSheetView>({
  ...noBestValues,
  laps: [],
  laptimes: [],
  bestLapTime: 0,
  bestSecRun: [Number.POSITIVE_INFINITY],
  loading: true,
  fetchStatus: 'idle',
  isEditable: false,
});

const whole = (view: RunSheetView) => view;

/**
 * One value of the run sheet around the component, which redraws only when that value changes:
 * `useRunSheetContext(({ runSheet }) => runSheet?.info)`. Without `select` it gives everything, and redraws with everything.
 */
export function useRunSheetContext(): RunSheetView;
export function useRunSheetContext<Value>(select: (view: RunSheetView) => Value): Value;
export function useRunSheetContext(select: (view: RunSheetView) => unknown = whole) {
  return useLive(select);
}

/** For event handlers: gives the view of the moment in which it is called, and never redraws. */
export const useLatestRunSheet = useLatest;

interface RunSheetContextProviderProps {
  runSheetID?: string | null;
  /** A view that the caller has put together; nothing is fetched then. */
  value?: Omit<RunSheetView, 'isEditable'>;
  previousRunSheet?: RunSheet | null;
  children: ReactNode;
}

export function RunSheetContextProvider({ runSheetID, value, ...rest }: RunSheetContextProviderProps) {
  return value ? <StaticProvider value={value} {...rest} /> : <FetchProvider runSheetID={runSheetID} {...rest} />;
}

function StaticProvider({ value, children }: Required<Pick<RunSheetContextProviderProps, 'value' | 'children'>>) {
  const id = value.runSheet?._id;
  useEffect(() => logger.log('Using STATIC provider with runSheetID: ', id), [id]);
  const view = useMemo(() => ({ ...value, isEditable: isRunSheetEditable(value.runSheet) }), [value]);
  return <LiveProvider view={view}>{children}</LiveProvider>;
}

function FetchProvider({ runSheetID, previousRunSheet, children }: Omit<RunSheetContextProviderProps, 'value'>) {
  useEffect(() => logger.log('Using FETCH provider with runSheetID: ', runSheetID), [runSheetID]);
  const live = useRunSheet(runSheetID);
  const view = useMemo(
    () => ({ ...live, previousRunSheet, isEditable: isRunSheetEditable(live.runSheet) }),
    [live, previousRunSheet],
  );
  return <LiveProvider view={view}>{children}</LiveProvider>;
}
