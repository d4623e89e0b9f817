/*
 * Ties the engine of an analysis page to the life of a component. The engine opens on mount, takes
 * the colouring method from the server settings whenever that changes, and checks everything again
 * after a reconnect.
 */
import { useEffect, useState } from 'react';
import { useServerSettingsQuery } from '../../api/generated/operations/ServerSettings.ts';
import { useAfterReconnect } from '../../api/useAfterReconnect.ts';
import { toSimColoringMethod } from '../../domain/sim-coloring.ts';
import type { OverviewStore } from './contexts.tsx';
import { getOverviewEngine } from './engine.ts';
import type { OverviewPageName } from './page.ts';

/** The data of a page, which is loaded and kept up to date while the caller shows. */
export function useHandleOverviewData(pageName: OverviewPageName): OverviewStore {
  // Looked up on the first render only; a later `pageName` doesn't switch the engine.
  const [engine] = useState(() => getOverviewEngine(pageName));
  // What `open` returns serves as the effect's cleanup.
  useEffect(() => engine.open(), [engine]);

  const { data } = useServerSettingsQuery();
  const simColoringMethod = toSimColoringMethod(data?.serverSettings?.simulationColoring?.method);
  useEffect(() => engine.update({ simColoringMethod }), [engine, simColoringMethod]);

  useAfterReconnect(engine.checkAll);

  return engine.store;
}
