import { type ReactNode, useEffect, useMemo, useRef } from 'react';
import { useGetCarSetupSpecForSetupSheetFlexQuery } from '../../api/generated/operations/GetCarSetupSpecForSetupSheetFlex.ts';
import { useGetRunSheetDataForCarSetupByIdQuery } from '../../api/generated/operations/GetRunSheetDataForCarSetupById.ts';
import type { ChassisSpecVarsForSetupSheetFlex, GetCarSetupForSetupSheetFlexQuery } from '../../api/generated/types.ts';
import { createLive } from '../../frame/base/createLive.tsx';
import { useCurrentUser } from '../../frame/useCurrentUser.ts';
import { compareSetups, filterSetupChanges, type SetupChange } from './compareSetups.ts';
import { canEditLayoutItem, shouldForwardPropagate } from './setup-rights.ts';
import { useLiveFlexCarSetup } from './useLiveFlexCarSetup.ts';

export type ChassisSpec = ChassisSpecVarsForSetupSheetFlex;
export type FlexSetup = NonNullable<GetCarSetupForSetupSheetFlexQuery['carSetup']> & {
  chassisSpec?: ChassisSpec | null;
};

/** What everything that shows a setup reads. */
export interface SetupRuntime {
  /** Missing while it loads, null where there is none. */
  carSetup?: FlexSetup | null;
  compareCarSetup?: FlexSetup | null;
  isLoading: boolean;
  error?: Error | null;
  /** What is different from the setup that it is compared with. */
  changes: readonly SetupChange[];
  userCanEdit: boolean;
  /** Does a change go on to the setups of later runs? */
  isForwarded: boolean;
  /** Only in the analysis panels: of which selection the setup is, and whether its differences show in place of values. */
  selectionScope?: 'primary' | 'secondary';
  deltaViewOn?: boolean;
}

export const defaultSetupRuntime: SetupRuntime = {
  isLoading: true,
  changes: [],
  userCanEdit: true,
  isForwarded: false,
};

interface SetupView extends SetupRuntime {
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
  return <LiveProvider view={view}>{children}</LiveProvider>;
}

interface SetupFlexContextProviderProps {
  setupID?: string | null;
  /** Without it the setup is compared with that of the run before. */
  compareSetupID?: string | null;
  children: ReactNode;
}

/** Everything that shows one setup stands in this. */
export function SetupFlexContextProvider({ setupID, compareSetupID, children }: SetupFlexContextProviderProps) {
  const { data, error, isPending } = useLiveFlexCarSetup(setupID);
  const setup = data?.carSetup;
  const chassisSpec = useChassisSpecOf(setup);
  const compareCarSetup = useCompareSetup(setup, compareSetupID);
  const person = useCurrentUser().query.data?.person;

  const carSetup = useMemo(() => setup && { ...setup, chassisSpec }, [setup, chassisSpec]);
  const changes = useMemo(
    () => filterSetupChanges(compareSetups(setup, compareCarSetup, chassisSpec)),
    [setup, compareCarSetup, chassisSpec],
  );
  const value = useMemo(
    () => ({
      carSetup,
      compareCarSetup,
      isLoading: isPending,
      error,
      changes,
      userCanEdit: canEditLayoutItem(null, carSetup),
      isForwarded: shouldForwardPropagate(carSetup, person),
    }),
    [carSetup, compareCarSetup, isPending, error, changes, person],
  );
  return <SetupRuntimeStaticProvider value={value}>{children}</SetupRuntimeStaticProvider>;
}

/** A query of its own, since it is large and changes only when the setup moves to another iteration. */
function useChassisSpecOf(setup: FlexSetup | null | undefined) {
  const { data, refetch } = useGetCarSetupSpecForSetupSheetFlexQuery({ id: setup?._id ?? '' }, { enabled: !!setup });
  const of = setup && `${setup._id} ${setup.chassisSpecID}`;
  const readOf = useRef(of);
  useEffect(() => {
    const isOtherIteration = !!of && readOf.current?.split(' ')[0] === setup?._id && readOf.current !== of;
    readOf.current = of;
    if (isOtherIteration) void refetch();
  }, [of, setup?._id, refetch]);
  return data?.carSetup?.chassisSpec;
}

function useCompareSetup(setup: FlexSetup | null | undefined, compareSetupID?: string | null) {
  const previousRunID = (!compareSetupID && setup?.runSheet?.prevRunSheetID) || '';
  const { data } = useGetRunSheetDataForCarSetupByIdQuery({ id: previousRunID }, { enabled: !!previousRunID });
  const previousID = previousRunID && data?.runSheet?.setupID;
  return useLiveFlexCarSetup(compareSetupID || previousID).data?.carSetup;
}
