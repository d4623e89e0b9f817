/*
 * Lays out the setups of the user slots and of the run slots in two foldable sections, one above
 * the other. Slots come from the simulation context, and empty ones are skipped without
 * renumbering the rest. A section without any slot shows a hint in place of its content.
 */
import { type ReactNode, useState } from 'react';
import { FoldButton } from '../../ui/FoldButton.tsx';
import { useSimulationContext } from '../data/SimulationContext.tsx';
import { UserSimulationSetupSlot } from './UserSimulationSetupSlot.tsx';

/** The setups that the slots simulate, side by side: those of runs are copied, and the copies changed. */
export function SetupInputPanel() {
  // The position in this list gives a setup its number: if the first slot is empty, the second is
  // still shown as Setup 2.
  const setupSlots = useSimulationContext((data) => data.setupSlots);
  const runSlots = useSimulationContext((data) => data.runSlots);
  return (
    <div className="flex h-full flex-col gap-2 overflow-y-auto p-2">
      <Section
        name="User Setups"
        isOpenAtFirst={setupSlots.some(Boolean)}
        empty={!setupSlots.some(Boolean) && 'Copy the setup of a run, and change the copy.'}
      >
        {setupSlots.map(
          (slot, index) => slot && <UserSimulationSetupSlot key={slot.setupID} slot={slot} index={index} />,
        )}
      </Section>
      <Section
        name="Run Setups"
        isOpenAtFirst
        empty={!runSlots.some(Boolean) && 'The setups of the runs that are ticked in the run tree.'}
      >
        {runSlots.map(
          (slot, index) =>
            slot && <UserSimulationSetupSlot key={slot.runSheetID} slot={slot} index={index} showCopyButtons />,
        )}
      </Section>
    </div>
  );
}

/**
 * An empty text means there is nothing to show and says so; false lets the children appear.
 */
type SectionProps = { name: string; isOpenAtFirst: boolean; empty: string | false; children: ReactNode };

function Section({ name, isOpenAtFirst, empty, children }: SectionProps) {
  // Undefined until the person folds or unfolds the section. Until then it follows its default, so
  // the user setups open by themselves when the first copy arrives; after a click the person's
  // choice holds.
  const [chosen, setChosen] = useState<boolean>();
  const isOpen = chosen ?? isOpenAtFirst;
  return (
    <section aria-label={name} className="flex flex-col">
      <h2 className="font-semibold text-strong">
        <FoldButton isOpen={isOpen} setOpen={setChosen}>
          {isOpen ? 'Hide' : 'Show'} {name}
        </FoldButton>
      </h2>
      {isOpen && empty && <p className="px-5 text-muted">{empty}</p>}
      {isOpen && !empty && <div className="flex gap-1 overflow-x-auto">{children}</div>}
    </section>
  );
}
