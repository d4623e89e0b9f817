/*
 * Offers a menu of simulation runs beside a server picker. The chassis specification of the setup
 * in context decides what the menu holds: Canopy runs, which queue one shared base record, and an
 * entry per custom model, which posts to the chosen server. Picker and entries read that server
 * through the same hook, and without one the custom entries are disabled. The panel for other
 * dispatches opens where the button stands, and closes itself by clearing that place.
 */
import { useRef, useState } from 'react';
import { notNullish } from '../../domain/guards.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { showPrimaryNotification } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';
import { ChevronDown } from '../../ui/icons.ts';
import { Menu, type MenuEntry } from '../../ui/Menu.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { DispatchSimulation } from './DispatchSimulation.tsx';
import { dispatchCustomSimulation } from './dispatchCustomSimulation.ts';
import { type BaseSimulation, useRunSimulation } from './RunSimButton.tsx';
import { modelTitle } from './SimulationModelSelection.tsx';
import { SimulationServerSelect } from './SimulationServerSelect.tsx';
import { useSimulationServer } from './useSimulationServer.ts';

interface RunSimulationButtonDropdownProps {
  runSheetID?: string | null;
  /** In SI units. */
  runSheetWeather?: { TAir?: number | null; rHumidity?: number | null; pAmbient?: number | null } | null;
  setupID: string;
}

/** Simulations of the setup around it, each by one press, and the panel for all others. */
export function RunSimulationButtonDropdown({
  runSheetID,
  runSheetWeather,
  setupID,
}: RunSimulationButtonDropdownProps) {
  const hasCanopyModel = useSetupFlexContext(({ carSetup }) => !!carSetup?.chassisSpec?.simulationModels?.canopy);
  const listed = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.customSimulationModels);
  const title = useSetupFlexContext(({ carSetup }) => carSetup?.title);
  // The list and its items may each be null; both cases end as an array without gaps, so its
  // length alone tells whether there are custom models.
  const models = listed?.filter(notNullish) ?? [];
  const { server } = useSimulationServer();
  const run = useRunSimulation();
  const button = useRef<HTMLButtonElement>(null);
  // Doubles as the open flag: undefined means the dispatch panel is closed.
  const [place, setPlace] = useState<{ posX: number; posY: number }>();
  const hasModels = hasCanopyModel || models.length > 0;

  // The defaults are 293.15 K (20 °C), half humidity as a fraction and 101300 Pa. They replace
  // only null or undefined, so a measured humidity of 0 is kept.
  const record: BaseSimulation = {
    carSetupID: setupID,
    requesterID: getUserID(),
    runSheetID,
    simulationService: 'CANOPY',
    status: 'QUEUED',
    TAmbient: runSheetWeather?.TAir ?? 293.15,
    rHumidity: runSheetWeather?.rHumidity ?? 0.5,
    pAmbient: runSheetWeather?.pAmbient ?? 101_300,
  };
  const canopy: MenuEntry[] = [
    { title: 'Canopy Straight', staysOpen: true, onClick: () => run('STEADY_STATE_STRAIGHT_LINE', record) },
    { title: 'Canopy Lateral', staysOpen: true, onClick: () => run('STEADY_STATE_LATERAL', record) },
  ];
  // A second press closes the panel. With the button's left edge at 300 and its bottom at 80, the
  // panel gets posX 275 and posY 80, in viewport coordinates as getBoundingClientRect gives them.
  const showDispatch = () => {
    const { left, bottom } = button.current?.getBoundingClientRect() ?? { left: 0, bottom: 0 };
    setPlace(place ? undefined : { posX: left - 25, posY: bottom });
  };
  // Joins the menu only if there is a custom model, so a setup with Canopy alone has no "Show
  // Dispatch" either.
  const own: MenuEntry[] = [
    { title: 'Show Dispatch', first: hasCanopyModel, onClick: showDispatch },
    ...models.map((model) => ({
      title: modelTitle(model),
      staysOpen: true,
      disabled: !server,
      // The check also narrows the type for the call below it. Nothing awaits the dispatch, since
      // dispatchCustomSimulation catches its own failures and shows them.
      onClick() {
        if (!server) return;
        showPrimaryNotification('Running simulation requested');
        void dispatchCustomSimulation({ carSetup: { _id: setupID, title }, connection: server, model });
      },
    })),
  ];

  return (
    <>
      <Menu
        align="start"
        trigger={
          <Button
            ref={button}
            condensed
            icon={ChevronDown}
            disabled={!hasModels}
            toolTip={hasModels ? undefined : 'No models assigned to setup'}
          >
            Run Simulation
          </Button>
        }
        entries={[...(hasCanopyModel ? canopy : []), ...(models.length ? own : [])]}
      />
      <div className="max-w-40 min-w-29 flex-1 print:hidden">
        <SimulationServerSelect disabled={!hasModels} />
      </div>
      {place && <DispatchSimulation setupID={setupID} {...place} setShowMenu={() => setPlace(undefined)} />}
    </>
  );
}
