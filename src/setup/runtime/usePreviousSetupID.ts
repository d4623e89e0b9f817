import { useGetRunSheetDataForCarSetupByIdQuery } from '../../api/generated/operations/GetRunSheetDataForCarSetupById.ts';
import { useRunOfSetup } from './useRunOfSetup.ts';

interface SetupOfRun {
  runSheet?: { prevRunSheetID?: string | null } | null;
}

/** The setup of the run before, with which a setup is compared. */
export function usePreviousSetupID(setup: SetupOfRun | null | undefined): string | null | undefined {
  const id = setup?.runSheet?.prevRunSheetID ?? '';
  const { data } = useGetRunSheetDataForCarSetupByIdQuery({ id }, { enabled: !!id });
  useRunOfSetup(data?.runSheet);
  return id ? data?.runSheet?.setupID : null;
}
