import { use, useEffect, useEffectEvent, useState } from 'react';
import { useLocation, useSearchParams } from 'react-router';
import { ProtocolDashboardContext, useProtocolDashboardContext } from '../analysis/data/contexts.tsx';
import type { OverviewData } from '../analysis/data/overview-data.ts';
import { useConnection } from '../api/connection.ts';
import { reasonOf } from '../api/reasonOf.ts';
import { showErrorNotification, showFailure } from '../frame/base/notifications.tsx';
import { resolveRunSheetSelection } from './resolveRunSheetSelection.ts';

type Shown = Pick<OverviewData, 'primarySelection' | 'secondarySelection' | 'secondarySelectionOn' | 'deltaViewOn'>;

/** What the dashboard shows, as its address says it */
function addressOf({ primarySelection, secondarySelection, secondarySelectionOn, deltaViewOn }: Shown) {
  const params = new URLSearchParams();
  if (primarySelection.runSheetID) params.set('run', primarySelection.runSheetID);
  if (secondarySelection.runSheetID) params.set('run2', secondarySelection.runSheetID);
  if (secondarySelectionOn) params.set('compare', '1');
  if (deltaViewOn) params.set('delta', '1');
  return params.toString();
}

const sides = [
  { name: 'primary', param: 'run', set: 'setPrimarySelection' },
  { name: 'secondary', param: 'run2', set: 'setSecondarySelection' },
] as const;

/** Milliseconds until the address follows what is shown */
const SOON = 100;

/** The history keeps this with every address that the dashboard has written itself. */
const own = { isOwn: true };

/**
 * Shows what an address says that comes from outside: by opening the page, or by a link while it is open. From then on
 * the address follows what is shown. Gives whether the first address has been applied.
 */
export function useDashboardUrlSelection(): boolean {
  const page = use(ProtocolDashboardContext);
  const shown = useProtocolDashboardContext(addressOf);
  const { key, state } = useLocation();
  const [params, setParams] = useSearchParams();
  const [appliedKey, setAppliedKey] = useState<string>();
  const isSettled = appliedKey === key || state?.isOwn === true || !sides.some(({ param }) => params.get(param));
  const [isReady, setIsReady] = useState(isSettled);
  if (isSettled && !isReady) setIsReady(true);
  const address = params.toString();
  // Where packets vanish, an answer about the run that was open anyway takes minutes, and would lead back to it then.
  const isLost = useConnection() === 'lost';
  if (!isSettled && isLost && shown === address) setAppliedKey(key);

  const apply = useEffectEvent(async (isCurrent: () => boolean) => {
    const wanted = sides.filter(({ param }) => params.get(param));
    const found = await Promise.allSettled(
      wanted.map(({ param }) => resolveRunSheetSelection(params.get(param) ?? '')),
    );
    if (!isCurrent()) return;
    const data = page.getState();
    const before = new URLSearchParams(addressOf(data));
    const missing: string[] = [];
    for (const [place, answer] of found.entries()) {
      const { name, param, set } = wanted[place];
      if (answer.status === 'rejected') {
        // Whoever starts the program again without a network finds the run that was open.
        if (before.get(param) === params.get(param)) continue;
        showFailure(`Unable to load the shared ${name} run`, reasonOf(answer.reason));
      } else if (answer.value) data[set](answer.value);
      else missing.push(name);
    }
    if (missing.length > 0) {
      const runs = `${missing.join(' and ')} ${missing.length > 1 ? 'runs' : 'run'}`;
      showErrorNotification(`The shared ${runs} could not be found. Showing your last selection instead.`);
    }
    data.setSecondarySelectionOn(params.get('compare') === '1');
    data.setDeltaViewOn(params.get('delta') === '1');
    setAppliedKey(key);
  });
  useEffect(() => {
    if (isSettled) return;
    let hasLeft = false;
    void apply(() => !hasLeft);
    return () => {
      hasLeft = true;
    };
  }, [isSettled, key]);

  const write = useEffectEvent(() => setParams(shown, { replace: true, state: own }));
  useEffect(() => {
    if (!isSettled || shown === address) return;
    // A new address draws the whole menu anew: the chosen run is painted first.
    const timer = setTimeout(write, SOON);
    return () => clearTimeout(timer);
  }, [isSettled, shown, address]);
  return isReady;
}
