/*
 * Shows the setup of one slot as a column that folds into a narrow strip with its title written
 * vertically. The same component serves user setups and run setups, and the flag for the copy
 * buttons tells which it is. The setup sheet and its context are mounted while the column is open
 * and a setup is assigned.
 */
import { useState } from 'react';
import { textColor } from '../../analysis/tree/TraceColor.tsx';
import { SetupSheetFlex } from '../../setup/flex/SetupSheetFlex.tsx';
import { SetupFlexContextProvider } from '../../setup/runtime/SetupContext.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { ChevronLeft, ChevronRight } from '../../ui/icons.ts';
import type { AnySlot } from '../data/slots.ts';
import { CopyToSetupButtons } from './CopyToSetupButtons.tsx';

/**
 * The flag does more than show buttons: it marks the setup of a run, which starts folded and has
 * no "User" in its label.
 */
type Props = { slot: AnySlot; index: number; showCopyButtons?: boolean };

/** The setup of one slot. Somebody's own is there to be changed, so it begins open. */
export function UserSimulationSetupSlot({ slot, index, showCopyButtons = false }: Props) {
  // The flag decides the first state alone; after that the person's folding counts.
  const [isOpen, setOpen] = useState(!showCopyButtons);
  // A run may have no setup, in which case the open column says so and shows neither buttons nor
  // sheet.
  const { color, setupID } = slot;
  // Index 0 becomes "Setup 1". Both kinds of slot count from 1, so the section's label adds "User"
  // to keep them apart for screen readers.
  const title = `Setup ${index + 1}`;
  return (
    <section
      aria-label={showCopyButtons ? title : `User ${title}`}
      // Narrower, the names of the values are cut off.
      className={cn('w-7 shrink-0 border-t-3 bg-surface pb-2', isOpen && 'w-76 min-w-72 shrink p-1')}
      style={{ borderColor: color }}
    >
      <h3 className={cn('flex items-center', isOpen ? 'font-semibold' : 'flex-col gap-1 font-normal')}>
        <IconButton
          icon={isOpen ? ChevronLeft : ChevronRight}
          label={`${isOpen ? 'Hide' : 'Show'} ${title}`}
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        />
        <span className={cn(!isOpen && '[writing-mode:vertical-rl]')} style={textColor(color)}>
          {title}
        </span>
      </h3>
      {isOpen && !setupID && <p className="p-1 text-muted">No Setup assigned to Run</p>}
      {isOpen && setupID && showCopyButtons && <CopyToSetupButtons setupID={setupID} />}
      {isOpen && setupID && (
        // What is typed into one setup may not reach the next.
        <SetupFlexContextProvider key={setupID} setupID={setupID}>
          <SetupSheetFlex setupSheetStyleType="SIMULATION" />
        </SetupFlexContextProvider>
      )}
    </section>
  );
}
