import { Outlet, useLocation } from 'react-router';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { useSelection } from '../../frame/SelectionContext.tsx';
import { ContextMenu } from '../../runs/selection/ContextMenu.tsx';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import { usePersonTableLayouts } from '../../ui/grid/columns/usePersonTableLayouts.ts';
import { TyreSheetContextProvider } from '../colours/TyreSheetContext.tsx';
import { TyreManagerTabs } from './TyreManagerTabs.tsx';
import { useEventTyreTableData } from './useEventTyreTableData.ts';

const pool = '/tyres/tyresheet/tyre-pool';
/** This one and that of the scanner. */
const eventTyres = '/tyres/tyresheet/event-tyre';

const groups = [
  {
    label: 'Event',
    tabs: [
      { name: 'Event Tyres', link: '/tyres/tyresheet/event-tyres' },
      { name: 'Barcode Scanning', link: '/tyres/tyresheet/event-tyre-barcode-scanning' },
      { name: 'Tyre Mileage', link: '/tyres/tyresheet/tyre-mileage-graph' },
      { name: 'Pressure Calculation', link: '/tyres/tyresheet/tyre-pressure-calculation' },
    ],
  },
  { label: 'Season', tabs: [{ name: 'Tyre Pool', link: pool }] },
];

/** The tyre manager: whose tyres, and its pages. Each fills the height that is left, and scrolls by itself. */
export function TyreSheetPage() {
  const { selection, updateSelection } = useSelection();
  const { pathname } = useLocation();
  const isPool = pathname.startsWith(pool);
  return (
    <TyreSheetContextProvider>
      <div className="-m-2 flex h-[calc(100%+16px)] min-w-0 flex-col print:h-auto">
        <HiddenHeading />
        <div className="flex shrink-0 flex-wrap items-center gap-x-4 gap-y-1 border-b border-line bg-surface px-2 py-1 print:hidden">
          <div className="flex min-w-120 flex-1">
            <ContextMenu selection={selection} updateSelection={updateSelection} hideSessions hideEvents={isPool} />
          </div>
          <TyreManagerTabs label="Tyre manager" groups={groups} />
        </div>
        {/* Each page asks anew: the car has driven on since. */}
        {pathname.startsWith(eventTyres) && <Ahead key={pathname} />}
        <div className="min-h-0 flex-1 overflow-auto">
          <Outlet />
        </div>
      </div>
    </TyreSheetContextProvider>
  );
}

/**
 * Asks for what the tyre grid of an event needs while its code is still loading. Columns that came later would be drawn
 * twice.
 */
function Ahead() {
  const { selection } = useSelection();
  useEventTyreTableData({ selection });
  useMileageUnit();
  usePersonTableLayouts('');
  return null;
}
