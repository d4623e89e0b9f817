import { isEqual } from 'es-toolkit';
import { useGetLocalConnectionsForFlexSetupSheetQuery } from '../../api/generated/operations/GetLocalConnectionsForFlexSetupSheet.ts';
import type { AllLocalConnectionVars } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';

export type LocalConnection = AllLocalConnectionVars;

/**
 * The simulation servers of the signed-in person, and the chosen one. The choice stays on the machine, where another
 * person may sign in: it counts only for whoever has that server.
 */
export function useSimulationServer() {
  const id = getUserID() ?? '';
  const { data } = useGetLocalConnectionsForFlexSetupSheetQuery({ id }, { enabled: !!id, staleTime: 60_000 });
  const [preferred, choose] = useLocalStorage<LocalConnection | null>('customSim.preferredServer', null);
  const servers = data?.person?.localConnections?.filter(notNullish) ?? [];
  return {
    servers,
    hasNone: !!data && servers.length === 0,
    server: servers.find((one) => isEqual(one, preferred)),
    choose,
  };
}
