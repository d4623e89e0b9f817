import { keepPreviousData } from '@tanstack/react-query';
import { type ReactNode, useMemo, useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { freshWhileShown } from '../../api/freshWhileShown.ts';
import { GetCarSetupSpecForSetupSheetFlexDocument } from '../../api/generated/operations/GetCarSetupSpecForSetupSheetFlex.ts';
import type {
  ChassisSpecVarsForSetupSheetFlex,
  GetCarSetupForSetupSheetFlexQuery,
  GetCarSetupSpecForSetupSheetFlexQuery,
} from '../../api/generated/types.ts';
import { useApiQuery } from '../../api/hooks.ts';
import { createLive } from '../../frame/base/createLive.tsx';
import { useCurrentUser } from '../../frame/useCurrentUser.ts';
import { compareSetups, filterSetupChanges, type SetupChange } from './compareSetups.ts';
import { LeftChoices } from './LeftChoices.ts';
import { canEditLayoutItem, shouldForwardPropagate } from './setup-rights.ts';
import { useLiveFlexCarSetup } from './useLiveFlexCarSetup.ts';
import { usePreviousSetupID } from './usePreviousSetupID.ts';
import { useRunOfSetup } from './useRunOfSetup.ts';
import { useSetupRemoval } from './useSetupRemoval.ts';

export type ChassisSpec = ChassisSpecVarsForSetupSheetFlex;
export type FlexSetup = NonNullable<GetCarSetupForSetupSheetFlexQuery['carSetup']> & {
  chassisSpec?: ChassisSpec | null;
};

/** What everything that shows a setup reads. */
export interface SetupRuntime {
  /** What reads the setup: the flexible sheet, or that of a car model, where some values follow from others. */
  query: 'GetCarSetup' | 'GetCarSetupForSetupSheetFlex';
  /** Missing while it loads, null where there is none. */
  carSetup?: FlexSetup | null;
  compareCarSetup?: FlexSetup | null;
  isLoading: boolean;
  error?: Error | null;
  /** What is different from the setup that it is compared with. */
  changes: readonly SetupChange[];
  userCanEdit: boolean;
  /** The server has said that the setup was taken from its run, since it is shown here. */
  setupHasChanged?: boolean;
  /** Does a change go on to the setups of later runs? */
  isForwarded: boolean;
  /** Only in the analysis panels: of which selection the setup is, and whether its differences show in place of values. */
  selectionScope?: 'primary' | 'secondary';
  deltaViewOn?: boolean;
}

export const defaultSetupRuntime: SetupRuntime = {
  query: 'GetCarSetupForSetupSheetFlex',
  isLoading: true,
  changes: [],
  userCanEdit: true,
  isForwarded: false,
};

export interface SetupView extends SetupRuntime {
  /** By their key and by that of their field, since every field asks for its own. */
  changesByKey: ReadonlyMap<string, SetupChange>;
  /** Fields show what is different in place of their value. */
  isSecondaryDeltaView: boolean;
}

const keysOf = ({ key, fieldKey }: SetupChange) => (fieldKey ? [fieldKey, key] : [key]);

function viewOf(runtime: SetupRuntime): SetupView {
  const { carSetup, compareCarSetup, changes, selectionScope, deltaViewOn } = runtime;
  return {
    ...runtime,
    // The first of a key counts.
    changesByKey: new Map(changes.toReversed().flatMap((change) => keysOf(change).map((key) => [key, change]))),
    isSecondaryDeltaView: selectionScope === 'secondary' && !!deltaViewOn && !!carSetup && !!compareCarSetup,
  };
}

const { LiveProvider, useLive, useLatest } = createLive<SetupView>(viewOf(defaultSetupRuntime));

const whole = (view: SetupView) => view;

/**
 * One value of the setup around the component, which redraws only when that value changes:
 * `useSetupFlexContext(({ carSetup }) => carSetup?.title)`. Without `select` it gives everything, and redraws with
 * everything.
 */
export function useSetupFlexContext(): SetupView;
export function useSetupFlexContext<Value>(select: (view: SetupView) => Value): Value;
export function useSetupFlexContext(select: (view: SetupView) => unknown = whole) {
  return useLive(select);
}

/** For event handlers: gives the view of the moment in which it is called, and never redraws. */
export const useLatestSetup = useLatest;

/** For a caller that holds the setups itself. */
export function SetupRuntimeStaticProvider({ value, children }: { value: SetupRuntime; children: ReactNode }) {
  const view = useMemo(() => viewOf(value), [value]);
  const [left] = useState(() => new Map());
  return (
    <LeftChoices value={left}>
      <LiveProvider view={view}>{children}</LiveProvider>
    </LeftChoices>
  );
}

interface SetupFlexContextProviderProps extends Pick<SetupRuntime, 'selectionScope' | 'deltaViewOn'> {
  setupID?: string | null;
  /** Without it the setup is compared with that of the run before, and with none where it is the empty text. */
  compareSetupID?: string | null;
  children: ReactNode;
}

/** Everything that shows one setup stands in this. */
export function SetupFlexContextProvider(props: SetupFlexContextProviderProps) {
  const { setupID, compareSetupID, selectionScope, deltaViewOn, children } = props;
  const { data, error: setupError, isPending } = useLiveFlexCarSetup(setupID);
  useSetupRemoval(setupID);
  const setup = data?.carSetup;
  useRunOfSetup(setup?.runSheet, ['GetCarSetupForSetupSheetFlex', { id: setupID }]);
  const { chassisSpec, error: specError } = useChassisSpecOf(setup);
  const error = setupError ?? specError;
  const previousSetupID = usePreviousSetupID(compareSetupID || compareSetupID === '' ? null : setup);
  const compareCarSetup = useLiveFlexCarSetup(compareSetupID || previousSetupID).data?.carSetup;
  const person = useCurrentUser().query.data?.person;

  const carSetup = useMemo(() => setup && { ...setup, chassisSpec }, [setup, chassisSpec]);
  const changes = useMemo(
    () => filterSetupChanges(compareSetups(setup, compareCarSetup, chassisSpec)),
    [setup, compareCarSetup, chassisSpec],
  );
  const value = useMemo(
    () => ({
      query: 'GetCarSetupForSetupSheetFlex' as const,
      carSetup,
      compareCarSetup,
      isLoading: isPending,
      error,
      changes,
      // Differences show in place of the values.
      userCanEdit: !(selectionScope === 'secondary' && deltaViewOn) && canEditLayoutItem(null, carSetup),
      isForwarded: shouldForwardPropagate(carSetup, person),
      selectionScope,
      deltaViewOn,
    }),
    [carSetup, compareCarSetup, isPending, error, changes, person, selectionScope, deltaViewOn],
  );
  return <SetupRuntimeStaticProvider value={value}>{children}</SetupRuntimeStaticProvider>;
}

/** A query of its own, since it is large, and shared by all setups of the same iteration. */
export const readChassisSpecOf = (setup: Pick<FlexSetup, '_id' | 'chassisSpecID'> | null | undefined) => ({
  queryKey: ['GetCarSetupSpecForSetupSheetFlex', { chassisSpecID: setup?.chassisSpecID }],
  queryFn: fetcher(GetCarSetupSpecForSetupSheetFlexDocument, { id: setup?._id ?? '' }),
});

function useChassisSpecOf(setup: FlexSetup | null | undefined) {
  const chassisSpecID = setup?.chassisSpecID;
  const { queryKey, queryFn } = readChassisSpecOf(setup);
  const { data, error } = useApiQuery<GetCarSetupSpecForSetupSheetFlexQuery, GetCarSetupSpecForSetupSheetFlexQuery>(
    queryKey,
    queryFn,
    // The fields stay while a setup moves to another iteration.
    { enabled: !!chassisSpecID, staleTime: freshWhileShown, placeholderData: keepPreviousData },
  );
  if (setup && !chassisSpecID) return { chassisSpec: null };
  // It may be gone, while the setup still names it.
  return { chassisSpec: data && (data.carSetup?.chassisSpec ?? null), error };
}
