import { useMemo } from 'react';
import { useProtocolDashboardContext } from '../../analysis/data/contexts.tsx';
import { SelectionContext } from '../../frame/SelectionContext.tsx';
import { TyreSheetContextProvider } from '../../tyres/colours/TyreSheetContext.tsx';
import { EventTyres } from '../../tyres/event/EventTyres.tsx';

/** The tyres that the dashboard's car has at its event. Another car is chosen on the dashboard itself. */
export function EventTyresPanel() {
  const selection = useProtocolDashboardContext((data) => data.primarySelection);
  const context = useMemo(() => ({ selection, updateSelection() {} }), [selection]);
  return (
    <SelectionContext value={context}>
      <TyreSheetContextProvider>
        <EventTyres />
      </TyreSheetContextProvider>
    </SelectionContext>
  );
}
