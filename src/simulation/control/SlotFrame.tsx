/*
 * Draws one numbered slot, either as a line saying that it is empty or as a coloured block with
 * request buttons, a name line, a list of results and a popup for colour and clearing. Callers
 * supply the parts that differ between kinds of slots as nodes, while results, folding and colour
 * go through the simulation store. Folding is a field of the slot itself, so it outlives this
 * component.
 */
import type { ReactNode } from 'react';
import { textColor } from '../../analysis/tree/TraceColor.tsx';
import { Button, IconButton } from '../../ui/Button.tsx';
import { ColorPicker } from '../../ui/ColorPicker.tsx';
import { ChevronDown, ChevronRight, EllipsisVertical } from '../../ui/icons.ts';
import { useSimulationContext } from '../data/SimulationContext.tsx';
import type { SlotKind } from '../data/simulation-data.ts';
import { type AnySlot, defaultColors, resultsIn } from '../data/slots.ts';
import { FoldedState } from './FoldedState.tsx';
import { PointerPopup, usePointerPopup } from './PointerPopup.tsx';
import { SlotResultLine } from './SlotResultLine.tsx';

/**
 * Here the slot is required; SlotFrame widens it to null and picks the empty line in that case, so
 * FilledSlot and its hooks never meet a missing slot.
 */
type FilledProps = {
  kind: SlotKind;
  index: number;
  slot: AnySlot;
  /** Before the name: more about it */
  info?: ReactNode;
  name?: ReactNode;
  /** Buttons that ask for simulations, and what is to be known before */
  requests?: ReactNode;
  onClear: () => void;
};

/** A slot with its number, what it holds, and its results. */
export const SlotFrame = ({ slot, ...props }: Omit<FilledProps, 'slot'> & { slot: AnySlot | null }) =>
  slot ? (
    <FilledSlot {...props} slot={slot} />
  ) : (
    <div className="flex min-h-7 items-center gap-1 text-muted">
      <SlotNumber index={props.index} />
      Empty
    </div>
  );

/**
 * Counts from one for the reader: index 0 is shown as 1, while store calls keep the index from
 * zero.
 */
const SlotNumber = ({ index }: { index: number }) => (
  <span className="w-4 shrink-0 text-center font-bold text-strong">{index + 1}</span>
);

/**
 * Both the dots button and a right click on the name line open the same popup, the latter at the
 * pointer.
 */
function FilledSlot({ kind, index, slot, info, name, requests, onClear }: FilledProps) {
  // One selector for each value, because a selector that built a new object would give zustand a
  // different result at each look.
  const results = useSimulationContext((data) => data.results);
  const foldSlot = useSimulationContext((data) => data.foldSlot);
  const updateSlotColor = useSimulationContext((data) => data.updateSlotColor);
  const popup = usePointerPopup();
  const ofRun = kind === 'runSlots';
  // A model that was asked for is no curve, and has its own button on the setup sheet.
  const listed = resultsIn(slot, results).filter(({ simType }) => !ofRun || simType !== 'MODEL_REQUEST');
  const isOpen = slot.showSimResults;
  return (
    <div className="border-l-3 py-0.5 pl-1" style={{ borderColor: slot.color }}>
      <div className="flex flex-wrap items-center gap-1">
        <SlotNumber index={index} />
        {requests}
      </div>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the button at its end does the same */}
      <div className="flex min-h-6 items-center" style={textColor(slot.color)} onContextMenu={popup.openAtPointer}>
        {info}
        <span className="min-w-0 flex-1 truncate pl-1">{name}</span>
        {!isOpen && <FoldedState results={listed} />}
        {listed.length > 0 && <span className="px-1 text-xs text-muted">{listed.length}</span>}
        <IconButton icon={EllipsisVertical} label={`Slot ${index + 1} Controls`} onClick={popup.toggle} />
        <IconButton
          icon={isOpen ? ChevronDown : ChevronRight}
          label={`Results of slot ${index + 1}`}
          toolTip="Click to show/hide sim results for this run"
          aria-expanded={isOpen}
          onClick={() => foldSlot(kind, index)}
        />
      </div>
      {isOpen && (
        <ul>
          {listed.map((result) => (
            <SlotResultLine key={result._id} kind={kind} index={index} slot={slot} result={result} />
          ))}
          {listed.length === 0 && <li className="pl-1 text-muted">No simulations</li>}
        </ul>
      )}
      <PointerPopup {...popup} title={`Slot ${index + 1} Controls`}>
        <ColorPicker
          label={`Slot ${index + 1} Colour`}
          currentColor={slot.color}
          defaultColor={defaultColors[kind][index]}
          updateFunction={(chosen) => {
            // Without a chosen colour the slot keeps the one it has; there is no way back to none
            // here, unlike for a single result.
            if (chosen) updateSlotColor(kind, index, chosen.hex);
            // In a setup slot the popup stays open after a choice.
            if (ofRun) popup.close();
          }}
        />
        <Button
          condensed
          onClick={() => {
            // Closed first, since clearing may turn this slot into the empty line and unmount the
            // popup with it.
            popup.close();
            onClear();
          }}
        >
          Clear Slot
        </Button>
      </PointerPopup>
    </div>
  );
}
