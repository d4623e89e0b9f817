/*
 * Provides the two menus of the setup overview, one for the whole table and one for a single run,
 * from which simulations are started. Both share a popup shell that hangs on the clicked element,
 * and both offer buttons for missing simulations next to the general dispatch form. Each action is
 * handed the same close function, so the menu goes away once it is done.
 */
import { type ReactNode, useState } from 'react';
import type { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';
import { notNullish } from '../../domain/guards.ts';
import { DispatchSimulation } from '../../setup/simulation/DispatchSimulation.tsx';
import { Button } from '../../ui/Button.tsx';
import { ChoiceButtons } from '../../ui/ChoiceButtons.tsx';
import { StyledPopup } from '../../ui/form/StyledPopup.tsx';
import { isWholeSpec } from '../data/chassis-specs.ts';
import type { LoadedRunSheet } from '../data/overview-data.ts';
import type { RunOrder } from './comparison-tables.ts';
import { useDispatchSimulationsForRuns } from './useDispatchSimulationsForRuns.ts';

/**
 * Both menus collect these two with a rest pattern and pass them on to the shell.
 */
type MenuProps = { anchor: HTMLElement; close: () => void };

const HeaderMenu = ({ anchor, close, title, children }: MenuProps & { title: string; children: ReactNode }) => (
  <StyledPopup
    open
    floatingPositionRef={anchor}
    title={title}
    onClose={close}
    className="max-h-(--available-height) w-96 max-w-(--available-width)"
    contentClassName="flex flex-col gap-4 p-3"
  >
    {children}
  </StyledPopup>
);

/**
 * The title is given twice, as the visible heading and as the name by which assistive technology
 * announces the section.
 */
const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <section aria-label={title} className="flex flex-col gap-1.5">
    <h2 className="font-semibold text-strong">{title}</h2>
    {children}
  </section>
);

/**
 * The const assertion keeps the values as literals, so that a choice fits RunOrder and not just
 * string.
 */
const orders = [
  { value: 'first-to-last', label: 'First to Last' },
  { value: 'last-to-first', label: 'Last to First' },
] as const;

type GlobalMenuProps = MenuProps & {
  runs: readonly LoadedRunSheet[];
  order: RunOrder;
  setOrder: (order: RunOrder) => void;
};

/** What concerns all runs of the table. */
export function SetupOverviewGlobalMenu({ runs, order, setOrder, ...menu }: GlobalMenuProps) {
  // The dispatch form takes one main setup and a list of further ones. Setup ids 7, 7, 8, 7 give 7
  // as the first and, after removing duplicates and the first itself, only 8 as additional.
  // Without any setup, first is undefined.
  const [first, ...others] = runs.map(({ runSheet }) => runSheet.setupID).filter(notNullish);
  // The order is set before the menu closes; there is nothing to confirm.
  const sort = (chosen: RunOrder) => {
    setOrder(chosen);
    menu.close();
  };
  return (
    <HeaderMenu {...menu} title="Global Settings">
      <Section title="Sort Table">
        <ChoiceButtons label="Sort Table" choices={orders} value={order} onChange={sort} />
      </Section>
      <Section title="Run missing simulations for all runs">
        <DispatchButtons runs={runs} close={menu.close} />
      </Section>
      <Section title="Run simulations for all runs">
        <DispatchSimulation
          useAsPopup={false}
          setupID={first}
          additionalSetupIds={[...new Set(others)].filter((id) => id !== first)}
          setShowMenu={menu.close}
        />
      </Section>
    </HeaderMenu>
  );
}

/** What concerns one run of the table. */
export function SetupOverviewRunMenu({ run, ...menu }: MenuProps & { run: LoadedRunSheet }) {
  // Either can be absent. The run without a setup id gets the first notice only, since the one
  // about the model is asked for after it.
  const { setup, setupID } = run.runSheet;
  const spec = setup?.chassisSpec;
  // Missing simulations are offered only if the chassis spec is there, passes isWholeSpec and
  // names a Canopy model. The general dispatch form below is shown in either case.
  const hasModel = !!spec && isWholeSpec(spec) && !!spec.simulationModels?.canopy;
  return (
    <HeaderMenu {...menu} title="Run Settings">
      {!setupID && <p className="text-muted">No Setup assigned to Run</p>}
      {setupID && !hasModel && <p className="text-muted">No Canopy Model assigned to Chassis Spec</p>}
      {setupID && hasModel && (
        <Section title="Run missing simulations for this run">
          <DispatchButtons runs={[run]} close={menu.close} />
        </Section>
      )}
      <DispatchSimulation useAsPopup={false} setupID={setupID} setShowMenu={menu.close} />
    </HeaderMenu>
  );
}

/**
 * Label and simulation type of each button. The type doubles as the React key and as the mark of
 * the running dispatch, so it must be unique.
 */
const types: [string, EnumSimResultSimType][] = [
  ['Dispatch Straight Line Sim', 'STEADY_STATE_STRAIGHT_LINE'],
  ['Dispatch Lateral Sim', 'STEADY_STATE_LATERAL'],
];

function DispatchButtons({ runs, close }: { runs: readonly LoadedRunSheet[]; close: () => void }) {
  const dispatchSimulationsForRuns = useDispatchSimulationsForRuns();
  // Holds which type is running, not just that one is: both buttons are disabled meanwhile, but
  // only the pressed one shows the spinner.
  const [pending, setPending] = useState<EnumSimResultSimType>();
  const dispatch = async (type: EnumSimResultSimType) => {
    setPending(type);
    // Awaited before closing, so that the menu stays and shows progress until the dispatch has
    // settled.
    await dispatchSimulationsForRuns(runs, type);
    close();
  };
  return (
    <div className="flex flex-wrap gap-2">
      {types.map(([label, type]) => (
        <Button key={type} disabled={!!pending} isLoading={pending === type} onClick={() => void dispatch(type)}>
          {label}
        </Button>
      ))}
    </div>
  );
}
