import { type ReactNode, useState } from 'react';
import { FoldButton } from '../../ui/FoldButton.tsx';
import { useSimulationContext } from '../data/SimulationContext.tsx';
import { UserSimulationSetupSlot } from './UserSimulationSetupSlot.tsx';

/** The setups that the slots simulate, side by side: those of runs are copied, and the copies changed. */
export function SetupInputPanel() {
  const setupSlots = useSimulationContext((data) => data.setupSlots);
  const runSlots = useSimulationContext((data) => data.runSlots);
  return (
    <div className="flex h-full flex-col gap-2 overflow-y-auto p-2">
      <Section name="User Setups" isOpenAtFirst={setupSlots.some(Boolean)}>
        {setupSlots.map(
          (slot, index) => slot && <UserSimulationSetupSlot key={slot.setupID} slot={slot} index={index} />,
        )}
      </Section>
      <Section name="Run Setups" isOpenAtFirst>
        {runSlots.map(
          (slot, index) =>
            slot && <UserSimulationSetupSlot key={slot.runSheetID} slot={slot} index={index} showCopyButtons />,
        )}
      </Section>
    </div>
  );
}

type SectionProps = { name: string; isOpenAtFirst: boolean; children: ReactNode };

function Section({ name, isOpenAtFirst, children }: SectionProps) {
  const [chosen, setChosen] = useState<boolean>();
  const isOpen = chosen ?? isOpenAtFirst;
  return (
    <section aria-label={name} className="flex flex-col">
      <h2 className="font-semibold text-strong">
        <FoldButton isOpen={isOpen} setOpen={setChosen}>
          {isOpen ? 'Hide' : 'Show'} {name}
        </FoldButton>
      </h2>
      {isOpen && <div className="flex gap-1 overflow-x-auto empty:hidden">{children}</div>}
    </section>
  );
}
