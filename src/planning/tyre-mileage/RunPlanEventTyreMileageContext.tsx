import { createContext, type ReactNode, use, useCallback, useEffect, useState } from 'react';
import { createLive } from '../../frame/base/createLive.tsx';
import { useTabIsShown } from '../../workspace/TabNodeContext.ts';
import { EventTyreMileageReader } from './EventTyreMileageReader.tsx';
import { type EventTyreMileage, noEventTyreMileage } from './event-tyre-mileage.ts';

const { LiveProvider, useLive, useLatest } = createLive(noEventTyreMileage);

/** One value of it; the component redraws only when that changes. */
export const useRunPlanEventTyreMileageContext = useLive;
/** For event handlers: gives it as it is when it is called. */
export const useLatestEventTyreMileage = useLatest;

const Demand = createContext<() => () => void>(() => () => {});

/** Called by the panels that show it. Nothing is read while none of them is in sight. */
export function useEventTyreMileageDemand() {
  const demand = use(Demand);
  const isShown = useTabIsShown();
  useEffect(() => (isShown ? demand() : undefined), [demand, isShown]);
}

/** It is on its way as soon as somebody asks for it. */
const notRead: EventTyreMileage = { ...noEventTyreMileage, isLoading: true };

interface RunPlanEventTyreMileageContextProviderProps {
  contestantID?: string | null;
  eventID?: string | null;
  children: ReactNode;
}

/**
 * A contestant's plans, run sheets and tyre sets at an event, and how far these will have run. It stands around all
 * panels of the dashboard, most of which need none of it.
 */
export function RunPlanEventTyreMileageContextProvider({
  contestantID,
  eventID,
  children,
}: RunPlanEventTyreMileageContextProviderProps) {
  const [view, setView] = useState(notRead);
  const [count, setCount] = useState(0);
  const demand = useCallback(() => {
    setCount((count) => count + 1);
    return () => setCount((count) => count - 1);
  }, []);
  return (
    <Demand value={demand}>
      <LiveProvider view={view}>
        {count > 0 && contestantID && eventID && (
          // Another car begins anew, so that nothing of the last one is shown for it.
          <EventTyreMileageReader
            key={`${eventID} ${contestantID}`}
            contestantID={contestantID}
            eventID={eventID}
            setView={setView}
          />
        )}
        {children}
      </LiveProvider>
    </Demand>
  );
}
