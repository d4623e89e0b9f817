/*
 * Puts the event's target and minimum pressures for the mounted tyres into a context for the rows
 * below it. It joins the event's pressures with the tyre records and works them out again when
 * either changes.
 */
import { type ReactNode, useMemo } from 'react';
import { useGetEventPressuresForTyreBlockQuery } from '../../api/generated/operations/GetEventPressuresForTyreBlock.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { getEventMinimumPressure, getEventTyreDefaults, TyreEventDefaultsContext } from './tyre-event-defaults.ts';
import { useTyreRecords } from './useTyreRecords.ts';

/** The event's pressures for the tyres on the car. */
export function TyreEventDefaultsProvider({ children }: { children: ReactNode }) {
  const eventID = useRunSheetContext(({ runSheet }) => runSheet?.session?.eventID);
  // Without an event nothing is asked, so the empty id is never sent.
  const { data } = useGetEventPressuresForTyreBlockQuery({ id: eventID ?? '' }, { enabled: !!eventID });
  const event = data?.event;
  const { mounted, offered, others } = useTyreRecords();
  // Kept between renders, so that readers of the context get a new value only when its sources
  // change.
  const value = useMemo(() => {
    // Relies on mounted standing in the order FL, FR, RL, RR.
    const [tyreFL, tyreFR, tyreRL, tyreRR] = mounted.map((tyreID) => ({ tyreID }));
    const pressures = getEventTyreDefaults({ tyreFL, tyreFR, tyreRL, tyreRR }, event ?? {}, [...offered, ...others]);
    return {
      pressures,
      isAvailable: !!event,
      getTargetPressureByCorner: (corner: keyof typeof pressures) => pressures[corner]?.pTyreTarget,
      getMinimumPressure: (corner: keyof typeof pressures, type?: string | null) =>
        getEventMinimumPressure(event ?? {}, corner, type),
    };
  }, [mounted, event, offered, others]);
  return <TyreEventDefaultsContext value={value}>{children}</TyreEventDefaultsContext>;
}
