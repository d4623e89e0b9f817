/*
 * Lays out the simulation page: a heading with the choice of events and warnings, the slots beside
 * the workspace with its plots, and a log below. The page itself reads no simulation state, since
 * the provider of that state is inside what it renders. Small components below the provider each
 * subscribe to the part they need, so a change redraws them and not the whole page.
 */
import { useNavigate } from 'react-router';
import { useShallow } from 'zustand/react/shallow';
import { GlobalAxisContextProvider } from '../analysis/plots/GlobalAxisContext.tsx';
import { useGetCanopyInfoByPersonIdQuery } from '../api/generated/operations/GetCanopyInfoByPersonId.ts';
import { getUserID } from '../frame/base/loginChecks.ts';
import { profilePaths } from '../frame/base/paths.ts';
import { Button } from '../ui/Button.tsx';
import { EventTreeView } from '../ui/domain/EventTreeView.tsx';
import { PageTitleHeader } from '../ui/PageTitleHeader.tsx';
import { WarningMessage } from '../ui/WarningMessage.tsx';
import { FlexLayoutContextProvider } from '../workspace/FlexLayoutContextProvider.tsx';
import { VelmoraFlexLayout } from '../workspace/VelmoraFlexLayout.tsx';
import { SimulationControl } from './control/SimulationControl.tsx';
import { SimulationContextProvider, useSimulationContext } from './data/SimulationContext.tsx';
import { InfoTerminal } from './logs/InfoTerminal.tsx';
import { useSimulationLogs } from './logs/useSimulationLogs.ts';

/** Always the same element: a click in a slot must not draw all panels anew. */
const workspace = (
  <FlexLayoutContextProvider intendedFor="SIMULATION">
    <GlobalAxisContextProvider intendedFor="SIMULATION">
      <VelmoraFlexLayout />
    </GlobalAxisContextProvider>
  </FlexLayoutContextProvider>
);

/** What if the front were two steps softer? Runs and setups in slots, their simulations, and the curves beside them. */
export const SimulationPage = () => (
  <SimulationContextProvider>
    <div className="-m-2 flex h-[calc(100%+16px)] min-w-0 flex-col">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1 border-b border-line-soft p-1.5">
        <PageTitleHeader backButton title="Simulation" />
        <Events />
        <MissingCredentials />
      </div>
      <OldState />
      <div className="flex min-h-0 flex-1">
        <SimulationControl />
        <div className="min-w-0 flex-1">{workspace}</div>
      </div>
      <CanopyLog />
    </div>
  </SimulationContextProvider>
);

function Events() {
  // The selector builds a new object at each call. useShallow compares its fields instead, so that
  // unrelated changes of the state don't count as a change here.
  const events = useSimulationContext(
    useShallow(({ selectedEvents, setSelectedEvents }) => ({ selectedEvents, setSelectedEvents })),
  );
  return (
    <div className="flex min-w-60 flex-1 items-center gap-2">
      <span aria-hidden className="text-muted">
        Events
      </span>
      <EventTreeView context={events} />
    </div>
  );
}

/** The service simulates only for those whom it knows. */
function MissingCredentials() {
  // Yields a plain boolean, so the component redraws when the answer flips and not at every edit
  // of a setup. The empty object is needed because `in` throws on undefined, as with a setup that
  // has no chassis specification.
  const hasCanopyModel = useSimulationContext(({ setups }) =>
    Object.values(setups).some(({ chassisSpec }) => 'canopy' in (chassisSpec?.simulationModels ?? {})),
  );
  // Hooks have to run in every render, so this one stands before the early return and asks even if
  // no setup has a Canopy model.
  const { data } = useGetCanopyInfoByPersonIdQuery({ id: getUserID() ?? '' });
  const navigate = useNavigate();
  // Without data nothing is known about the credentials yet, so the warning holds back while the
  // answer is loading. Once there is an answer, a missing person or missing credentials count the
  // same as an empty client ID.
  if (!hasCanopyModel || !data || data.person?.canopyCredentials?.clientID) return null;
  return (
    <div className="flex items-center gap-2">
      <WarningMessage condensed="px-2 py-0.5" text="Canopy credentials missing" classNames="mx-0" />
      <Button condensed onClick={() => navigate(profilePaths.getIndexPath())}>
        Go to settings
      </Button>
    </div>
  );
}

function OldState() {
  const isOutOfReach = useSimulationContext((data) => data.isOutOfReach);
  return (
    isOutOfReach && (
      <WarningMessage
        level="yellow"
        condensed="px-2 py-0.5"
        isFullWidth
        text="The server can't be reached. These slots are as this machine has kept them."
      />
    )
  );
}

/**
 * Calling the hook in a component of its own keeps new log entries from redrawing the page around
 * it.
 */
const CanopyLog = () => <InfoTerminal logData={useSimulationLogs('CANOPY').simulationLogs} />;
