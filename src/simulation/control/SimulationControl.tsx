import { useState } from 'react';
import { IconButton } from '../../ui/Button.tsx';
import { ChevronLeft, ChevronRight } from '../../ui/icons.ts';
import { AmbientConditionsBox } from './AmbientConditionsBox.tsx';
import { RunSlots } from './RunSlots.tsx';
import { SetupSlots } from './SetupSlots.tsx';

const title = 'Simulation Control';

/** What is simulated, under which conditions, and what has come of it */
export function SimulationControl() {
  const [isOpen, setOpen] = useState(true);
  const toggle = (
    <IconButton
      icon={isOpen ? ChevronLeft : ChevronRight}
      label={isOpen ? `Hide ${title}` : `Show ${title}`}
      aria-expanded={isOpen}
      onClick={() => setOpen(!isOpen)}
    />
  );
  if (!isOpen)
    return (
      <aside
        aria-label={title}
        className="flex w-7 shrink-0 flex-col items-center gap-2 border-r border-line-soft py-1"
      >
        {toggle}
        <span className="[writing-mode:vertical-rl]">{title}</span>
      </aside>
    );
  return (
    <aside
      aria-label={title}
      className="flex w-85 shrink-0 flex-col gap-1 overflow-y-auto border-r border-line-soft p-1"
    >
      <div className="flex items-center gap-1">
        {toggle}
        <span className="font-semibold text-strong">{title}</span>
      </div>
      <AmbientConditionsBox />
      <SetupSlots />
      <RunSlots />
    </aside>
  );
}
