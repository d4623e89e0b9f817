import { useEffect, useRef, useState } from 'react';
import { useConnection } from '../../api/connection.ts';
import { useServerSettingsQuery } from '../../api/generated/index.ts';
import { toSimColoringMethod } from '../../domain/sim-coloring.ts';
import type { OverviewStore } from './contexts.tsx';
import { getOverviewEngine } from './engine.ts';
import type { OverviewPageName } from './page.ts';

/** The data of a page, which is loaded and kept up to date while the caller shows. */
export function useHandleOverviewData(pageName: OverviewPageName): OverviewStore {
  const [engine] = useState(() => getOverviewEngine(pageName));
  useEffect(() => engine.open(), [engine]);

  const { data } = useServerSettingsQuery();
  const simColoringMethod = toSimColoringMethod(data?.serverSettings?.simulationColoring?.method);
  useEffect(() => engine.update({ simColoringMethod }), [engine, simColoringMethod]);

  // Nobody tells of changes while the connection is lost.
  const connection = useConnection();
  const wasLost = useRef(false);
  useEffect(() => {
    if (connection === 'lost') wasLost.current = true;
    if (connection !== 'open' || !wasLost.current) return;
    wasLost.current = false;
    // After the subscriptions have begun anew
    setTimeout(engine.checkAll);
  }, [connection, engine]);

  return engine.store;
}
