import { type ReactNode, useMemo } from 'react';
import type { GetCarSetupQuery } from '../../api/generated/types.ts';
import { compareSetups, filterSetupChanges } from './compareSetups.ts';
import { type SetupRuntime, SetupRuntimeStaticProvider, type SetupView, useSetupFlexContext } from './SetupContext.tsx';
import { isSetupSheetEditable } from './setup-rights.ts';
import { useLiveCarSetup } from './useLiveCarSetup.ts';
import { usePreviousSetupID } from './usePreviousSetupID.ts';
import { useRunOfSetup } from './useRunOfSetup.ts';
import { useSetupRemoval } from './useSetupRemoval.ts';

export type CarSetup = NonNullable<GetCarSetupQuery['carSetup']>;

type Of<View> = Omit<View, 'carSetup' | 'compareCarSetup'> & {
  carSetup?: CarSetup | null;
  compareCarSetup?: CarSetup | null;
};

/** A setup in the form in which the sheet and the table of its car model show it, compared with the run before. */
export function useCarSetup(setupID?: string | null): Of<SetupRuntime> {
  const { data, error, isPending } = useLiveCarSetup(setupID);
  const carSetup = data?.carSetup;
  useRunOfSetup(carSetup?.runSheet, ['GetCarSetup', { id: setupID }]);
  const compareCarSetup = useLiveCarSetup(usePreviousSetupID(carSetup)).data?.carSetup;
  const changes = useMemo(
    () => filterSetupChanges(compareSetups(carSetup, compareCarSetup, null)),
    [carSetup, compareCarSetup],
  );
  const setupHasChanged = useSetupRemoval(setupID);
  return useMemo(
    () => ({
      query: 'GetCarSetup',
      carSetup,
      compareCarSetup,
      isLoading: isPending,
      error,
      changes,
      userCanEdit: isSetupSheetEditable(carSetup),
      setupHasChanged,
      // Only the flexible sheet carries changes on to later runs.
      isForwarded: false,
    }),
    [carSetup, compareCarSetup, isPending, error, changes, setupHasChanged],
  );
}

/** Everything that shows the setup of one of the car models stands in this. */
export const SetupContextProvider = ({ setupID, children }: { setupID?: string | null; children: ReactNode }) => (
  <SetupRuntimeStaticProvider value={useCarSetup(setupID) as SetupRuntime}>{children}</SetupRuntimeStaticProvider>
);

/** `useSetupFlexContext` below a `SetupContextProvider`, where the setup has the values of the car models' sheets. */
export const useSetupContext = useSetupFlexContext as {
  (): Of<SetupView>;
  <Value>(select: (view: Of<SetupView>) => Value): Value;
};
