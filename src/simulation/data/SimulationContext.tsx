import { type ReactNode, use, useEffect, useState } from 'react';
import { type StoreApi, useStore } from 'zustand';
import { SimulationContext } from '../../analysis/data/contexts.tsx';
import { useAfterReconnect } from '../../api/useAfterReconnect.ts';
import { getSimulationEngine } from './engine.ts';
import type { SimulationData } from './simulation-data.ts';

/** Holds the slots of the simulation page, and keeps them as they are on the server. */
export function SimulationContextProvider({ children }: { children: ReactNode }) {
  const [engine] = useState(getSimulationEngine);
  useEffect(() => engine.open(), [engine]);
  useAfterReconnect(engine.checkAll);
  return <SimulationContext value={engine.store}>{children}</SimulationContext>;
}

const useSimulationStore = () => use(SimulationContext) as unknown as StoreApi<SimulationData>;

/** One value of the simulation page: `useSimulationContext((data) => data.runSlots[0])`. */
export const useSimulationContext = <Value,>(select: (data: SimulationData) => Value): Value =>
  useStore(useSimulationStore(), select);

/** Gives an event the data of that moment, without following it. */
export const useLatestSimulation = () => useSimulationStore().getState;
