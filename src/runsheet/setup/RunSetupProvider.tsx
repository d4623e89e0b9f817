import { type ReactNode, useMemo } from 'react';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import type { RunSheet } from '../../runs/data/run-sheet.ts';
import { compareSetups, filterSetupChanges } from '../../setup/runtime/compareSetups.ts';
import {
  defaultSetupRuntime,
  type FlexSetup,
  SetupFlexContextProvider,
  SetupRuntimeStaticProvider,
} from '../../setup/runtime/SetupContext.tsx';
import { canEditLayoutItem } from '../../setup/runtime/setup-rights.ts';
import { useSetupIDOfPreviousRun } from './usePreviousSetup.ts';

/** A run sheet has no more of its setup than its lock and style, unless the screen around it has put the whole one in. */
const wholeSetup = (runSheet: RunSheet | null | undefined) => {
  const setup = runSheet?.setup;
  return setup && '_id' in setup ? (setup as object as FlexSetup) : undefined;
};

interface RunSetupProviderProps {
  children: ReactNode;
}

/** The setup of the run around it, compared with that of the run before. */
export function RunSetupProvider({ children }: RunSetupProviderProps) {
  const carSetup = useRunSheetContext(({ runSheet }) => wholeSetup(runSheet));
  const compareCarSetup = useRunSheetContext(({ previousRunSheet }) => wholeSetup(previousRunSheet));
  const given = useMemo(
    () =>
      carSetup && {
        ...defaultSetupRuntime,
        carSetup,
        compareCarSetup,
        isLoading: false,
        changes: filterSetupChanges(compareSetups(carSetup, compareCarSetup, carSetup.chassisSpec)),
        userCanEdit: canEditLayoutItem(null, carSetup),
      },
    [carSetup, compareCarSetup],
  );
  if (given) return <SetupRuntimeStaticProvider value={given}>{children}</SetupRuntimeStaticProvider>;
  return <ReadSetup>{children}</ReadSetup>;
}

function ReadSetup({ children }: RunSetupProviderProps) {
  const setupID = useRunSheetContext(({ runSheet }) => runSheet?.setupID);
  const compareSetupID = useSetupIDOfPreviousRun();
  return (
    <SetupFlexContextProvider setupID={setupID} compareSetupID={compareSetupID}>
      {children}
    </SetupFlexContextProvider>
  );
}
