/*
 * Draws the side panel of the simulation page, which folds between a full column and a narrow
 * strip with a vertical title. One local flag decides width, arrow, label and contents together.
 * The sections inside take no props from here.
 */
import { useState } from 'react';
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { ChevronLeft, ChevronRight } from '../../ui/icons.ts';
import { AmbientConditionsBox } from './AmbientConditionsBox.tsx';
import { RunSlots } from './RunSlots.tsx';
import { SetupSlots } from './SetupSlots.tsx';

const title = 'Simulation Control';

/** What is simulated, under which conditions, and what has come of it */
export function SimulationControl() {
  // Starts open at each mount. Folding unmounts the three sections, so whatever they keep in React
  // state is lost, unlike data in the simulation store.
  const [isOpen, setOpen] = useState(true);
  return (
    <aside
      aria-label={title}
      className={cn(
        'flex w-7 shrink-0 flex-col gap-1 border-r border-line-soft py-1',
        isOpen && 'w-85 overflow-y-auto px-1',
      )}
    >
      <div className={cn('flex items-center gap-1', !isOpen && 'flex-col')}>
        <IconButton
          icon={isOpen ? ChevronLeft : ChevronRight}
          label={isOpen ? `Hide ${title}` : `Show ${title}`}
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        />
        <span className={isOpen ? 'font-semibold text-strong' : '[writing-mode:vertical-rl]'}>{title}</span>
      </div>
      {isOpen && (
        <>
          <AmbientConditionsBox />
          <SetupSlots />
          <RunSlots />
        </>
      )}
    </aside>
  );
}
