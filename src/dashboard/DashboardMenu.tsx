/*
 * Offers the menu of the dashboard, which switches the comparison and the delta view and changes
 * the session of the primary selection. What the menu draws is subscribed to, while the handlers
 * read the rest from the store at the moment of the click. Delta view is offered only during a
 * comparison.
 */
import { use } from 'react';
import { ProtocolDashboardContext, useProtocolDashboardContext } from '../analysis/data/contexts.tsx';
import { RunSheetBurgerMenuSessionItems } from '../runs/selection/RunSheetBurgerMenuSessionItems.tsx';
import { IconButton } from '../ui/Button.tsx';
import { Menu as Bars } from '../ui/icons.ts';
import { Menu } from '../ui/Menu.tsx';

/** Whether two selections stand side by side, and the way to other sessions. */
export function DashboardMenu() {
  const page = use(ProtocolDashboardContext);
  const isCompared = useProtocolDashboardContext((data) => data.secondarySelectionOn);
  const isDeltaView = useProtocolDashboardContext((data) => data.deltaViewOn);

  function toggleCompare() {
    // The remaining fields, among them the setters, stay together in data.
    const { loadedRunSheets, primarySelection, secondarySelection, ...data } = page.getState();
    if (!isCompared && !secondarySelection.sessionID) {
      // Nobody has chosen one yet: most want to see the run before.
      const { runSheet } = loadedRunSheets[primarySelection.runSheetID ?? ''] ?? {};
      // This finds the run before only if it is loaded, too. Otherwise the second side opens
      // without a run.
      const before = loadedRunSheets[runSheet?.prevRunSheetID ?? '']?.runSheet;
      // A previous run may belong to another session, and would not fit the session copied from
      // the primary selection. Both ids can also be undefined and so equal, which the fallback to
      // null below covers.
      const isHere = before?.sessionID === primarySelection.sessionID;
      data.setSecondarySelection({ ...primarySelection, runSheetID: (isHere && before?._id) || null });
    }
    data.setSecondarySelectionOn(!isCompared);
  }
  return (
    <span className="relative inline-flex">
      <Menu
        trigger={<IconButton icon={Bars} label="Dashboard menu" />}
        entries={[
          { title: 'Secondary compare', active: isCompared, onClick: toggleCompare },
          ...(isCompared
            ? [
                {
                  title: 'Delta view',
                  active: isDeltaView,
                  onClick: () => page.getState().setDeltaViewOn(!isDeltaView),
                },
              ]
            : []),
        ]}
      >
        <RunSheetBurgerMenuSessionItems
          updateSelection={(fields) => page.getState().setPrimarySelection({ ...fields, runSheetID: null })}
        />
      </Menu>
      {isCompared && (
        <span className="pointer-events-none absolute top-0.5 right-0.5 size-1.5 rounded-full bg-accent" />
      )}
    </span>
  );
}
