import { useGetRunSheetIdForAssemblyQuery } from '../../api/generated/operations/GetRunSheetIdForAssembly.ts';
import { type Assembly, isChassis } from './assembly.ts';

const FIVE_MINUTES = 5 * 60_000;

/** The session in which the car is driven as it is built here, and why a part can't go into its later runs. */
export function useRunOfAssembly(assembly: Assembly) {
  const isCar = isChassis(assembly);
  const { data } = useGetRunSheetIdForAssemblyQuery(
    { filter: { chassisAssemblyID: assembly._id } },
    { enabled: isCar, staleTime: FIVE_MINUTES },
  );
  const sessionID = data?.carSetupsMany?.[0]?.runSheet?.sessionID ?? undefined;
  const obstacle = isCar
    ? sessionID
      ? undefined
      : 'Assembly not used in run sheet'
    : 'Forward add is only available from the chassis assembly';
  return { sessionID, obstacle };
}
