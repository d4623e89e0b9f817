/*
 * Lists the run slots in a sortable box, each row with its run's name, its simulation requests and
 * its warnings. The slots hold IDs, and each row looks up its own run in the shared state, so a
 * slot can be filled before its run has loaded. Reordering, clearing and the menu's bulk actions
 * all go through that state; the choice between shuffling and swapping is local to the box.
 */
import { useState } from 'react';
import { IconButton } from '../../ui/Button.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { Toggle } from '../../ui/form/Toggle.tsx';
import { EllipsisVertical, Info, TriangleAlert } from '../../ui/icons.ts';
import { Menu } from '../../ui/Menu.tsx';
import { SortableList } from '../../ui/SortableList.tsx';
import { useLatestSimulation, useSimulationContext } from '../data/SimulationContext.tsx';
import type { RunSlot, SlotRun } from '../data/slots.ts';
import { ControlBox } from './ControlBox.tsx';
import { PanelHint } from './PanelHint.tsx';
import { SlotFrame } from './SlotFrame.tsx';
import { SlotRequests, steadyStates } from './SlotRequests.tsx';
import { lacksWeather } from './simulation-requests.ts';

const modelAndSteadyStates = ['CAR_MODEL_POST', ...steadyStates] as const;

/**
 * Counts from 1 for people, so index 0 is "slot 1". The list gets this name for its items and the
 * search for a handle after clearing builds its label from it, so both have to use this function.
 */
const nameOfSlot = (index: number) => `slot ${index + 1}`;

/**
 * An empty slot has no ID of its own, so the index travels with it to give the item an ID and a
 * name.
 */
type Place = { slot: RunSlot | null; index: number };

/** The runs that are simulated and compared, in an order of the person's own */
export function RunSlots() {
  const runSlots = useSimulationContext((data) => data.runSlots);
  const swapRunSlots = useSimulationContext((data) => data.swapRunSlots);
  const shuffleRunSlots = useSimulationContext((data) => data.shuffleRunSlots);
  // The flag steers both the `swaps` property of the list and the action that is called on a drop.
  // They have to change together, or the list would announce one order and the state would take
  // another.
  const [isShuffled, setShuffled] = useState(false);
  return (
    <ControlBox
      title="Run-Based Sims"
      actions={
        <>
          <OptionsMenu />
          <PanelHint />
          <CustomTooltipWrapper content="On: Shuffle, Off: Swap in place" className="flex px-1">
            <Toggle condensed label="On: Shuffle, Off: Swap in place" enabled={isShuffled} setEnabled={setShuffled} />
          </CustomTooltipWrapper>
        </>
      }
    >
      <SortableList<Place>
        items={runSlots.map((slot, index) => ({ slot, index }))}
        getId={({ slot, index }) => slot?.runSheetID ?? `empty ${index}`}
        getName={({ index }) => nameOfSlot(index)}
        swaps={!isShuffled}
        onReorder={(_, from, to) => (isShuffled ? shuffleRunSlots(from, to) : swapRunSlots(from, to))}
        itemClassName="items-start border-b border-line-soft bg-surface last:border-b-0"
        renderItem={({ slot, index }) => <RunSlotRow slot={slot} index={index} />}
      />
    </ControlBox>
  );
}

function OptionsMenu() {
  // `latest()` is called at the click and not while rendering, so an entry works on the state of
  // that moment.
  const latest = useLatestSimulation();
  return (
    <Menu
      trigger={<IconButton icon={EllipsisVertical} label="Show options" />}
      entries={[
        { title: 'Hide All Sims', onClick: () => latest().hideAllSimResults() },
        { title: 'Show All Sims', onClick: () => latest().showAllSimResults() },
        { title: 'Clear All Slots', onClick: () => latest().clearRunSlots() },
        { title: 'Reset Colours', onClick: () => latest().resetRunSlotColors() },
      ]}
    />
  );
}

/** Where there is no room for all of it, the event gives way: that is the same for most. */
function RunName({ contestant, NRun, NRunTiming, session }: SlotRun) {
  // A session "FP1" with start number 7 gives "FP1 - #7". An empty short name falls back to the
  // full name, and a missing number leaves the bare "#".
  const place = `${session?.shortName || session?.name || ''} - #${contestant?.startNumber ?? ''}`;
  return (
    <span className="flex">
      <span className="truncate">{session?.event?.name}</span>
      <span className="shrink-0 whitespace-pre">{` - ${place} - Run: #${NRunTiming ?? ''} (${NRun ?? ''})`}</span>
    </span>
  );
}

/** An emptied slot is a new item of the list: the keyboard goes on at its handle. */
const goOnIn = (index: number) =>
  setTimeout(() => {
    // The timeout lets React replace the row first; searched for at once, the handle found would
    // be that of the old row.
    const handle = document.querySelector<HTMLElement>(`[aria-label="Move ${nameOfSlot(index)}"]`);
    // The browser hands the focus to the body when the focused element disappears. If it is
    // anywhere else, the person has moved on and the focus must not be pulled back.
    if (document.activeElement === document.body) handle?.focus();
  });

function RunSlotRow({ slot, index }: Place) {
  // Undefined both for an empty slot and for a run that hasn't arrived. Selecting a single run
  // keeps the row from redrawing when another run changes.
  const run = useSimulationContext((data) => (slot ? data.runs[slot.runSheetID] : undefined));
  const clearRunSlot = useSimulationContext((data) => data.clearRunSlot);
  return (
    <SlotFrame
      kind="runSlots"
      index={index}
      slot={slot}
      info={
        run?.info && (
          <CustomTooltipWrapper content={run.info} className="grid size-6 shrink-0 place-items-center">
            <Info size={14} aria-label={run.info} />
          </CustomTooltipWrapper>
        )
      }
      name={run ? <RunName {...run} /> : 'Loading...'}
      requests={
        slot && (
          <>
            <SlotRequests slot={slot} simTypes={modelAndSteadyStates} />
            {run && <Warnings slot={slot} run={run} />}
          </>
        )
      }
      onClear={() => {
        // The order matters little to the eye but the focus is for the new, empty row: the slot is
        // cleared first, then the search for its handle is scheduled.
        clearRunSlot(index);
        goOnIn(index);
      }}
    />
  );
}

function Warnings({ slot, run }: { slot: RunSlot; run: SlotRun }) {
  // Both selectors reduce the state to a yes or no, so the warnings redraw when an answer changes
  // and not with each edit. The payload warning follows the setup in the slot, whereas the weather
  // is judged by the run.
  const isAmbientMissing = useSimulationContext((data) => lacksWeather(data, run));
  const hasPayload = useSimulationContext((data) => !!data.setups[slot.setupID ?? '']?.customSimulationPayloadEnabled);
  return (
    <span className="ml-auto flex flex-wrap justify-end gap-x-2">
      {isAmbientMissing && (
        <Warning
          text="Ambient"
          hint="Ambient conditions 'RunSheet' selected but at least one of them is not defined on the runsheet"
        />
      )}
      {hasPayload && <Warning text="Custom Payload" hint="Custom Simulation Payload is Enabled" />}
    </span>
  );
}

const Warning = ({ text, hint }: { text: string; hint: string }) => (
  <CustomTooltipWrapper content={hint} className="flex cursor-default items-center gap-1 text-xs text-warning">
    {text}
    <TriangleAlert size={12} aria-hidden />
  </CustomTooltipWrapper>
);
