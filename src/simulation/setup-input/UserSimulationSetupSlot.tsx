import { useState } from 'react';
import { textColor } from '../../analysis/tree/TraceColor.tsx';
import { SetupSheetFlex } from '../../setup/flex/SetupSheetFlex.tsx';
import { SetupFlexContextProvider } from '../../setup/runtime/SetupContext.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { ChevronLeft, ChevronRight } from '../../ui/icons.ts';
import type { AnySlot } from '../data/slots.ts';
import { CopyToSetupButtons } from './CopyToSetupButtons.tsx';

type Props = { slot: AnySlot; index: number; showCopyButtons?: boolean };

/** The setup of one slot. Somebody's own is there to be changed, so it begins open. */
export function UserSimulationSetupSlot({ slot, index, showCopyButtons = false }: Props) {
  const [isOpen, setOpen] = useState(!showCopyButtons);
  const { color, setupID } = slot;
  const title = `Setup ${index + 1}`;
  const toggle = (
    <IconButton
      icon={isOpen ? ChevronLeft : ChevronRight}
      label={`${isOpen ? 'Hide' : 'Show'} ${title}`}
      aria-expanded={isOpen}
      onClick={() => setOpen(!isOpen)}
    />
  );
  if (!isOpen)
    return (
      <div
        className="flex w-7 shrink-0 flex-col items-center gap-1 border-t-3 bg-surface pb-2"
        style={{ borderColor: color }}
      >
        {toggle}
        <span className="[writing-mode:vertical-rl]" style={textColor(color)}>
          {title}
        </span>
      </div>
    );
  return (
    <section aria-label={title} className="w-76 min-w-60 border-t-3 bg-surface p-1" style={{ borderColor: color }}>
      <h3 className="flex items-center font-semibold" style={textColor(color)}>
        {toggle}
        {title}
      </h3>
      {!setupID && <p className="p-1 text-muted">No Setup assigned to Run</p>}
      {setupID && showCopyButtons && <CopyToSetupButtons setupID={setupID} />}
      {setupID && (
        // What is typed into one setup may not reach the next.
        <SetupFlexContextProvider key={setupID} setupID={setupID}>
          <SetupSheetFlex setupSheetStyleType="SIMULATION" />
        </SetupFlexContextProvider>
      )}
    </section>
  );
}
