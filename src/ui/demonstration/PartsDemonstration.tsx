/*
 * Shows the smaller parts side by side: trees with a selection, toggles and a popup, and warnings
 * by level. The trees and the switches keep their state in their own components, so a change in
 * one column does not render the others again. Within a column, several controls share one state,
 * so that the same value can be compared in different looks.
 */
import { useState } from 'react';
import { Button } from '../Button.tsx';
import { PlainBase } from '../form/PlainBase.tsx';
import { PlainButton } from '../form/PlainButton.tsx';
import { StyledPopup } from '../form/StyledPopup.tsx';
import { Toggle } from '../form/Toggle.tsx';
import { ToolbarSeparator } from '../form/ToolbarSeparator.tsx';
import { TreeView } from '../form/TreeView.tsx';
import type { SelectedEntry } from '../form/treeViewSelection.ts';
import { Lock, LockOpen, Star } from '../icons.ts';
import { ImportFromFileButton } from '../upload/ImportFromFileButton.tsx';
import { WarningMessage } from '../WarningMessage.tsx';
import { season } from './demonstrationData.ts';

/**
 * Values count from 0 and labels from 1: "event-2-run-6" is Run 7.
 */
const chosenRuns: SelectedEntry[] = [
  { label: 'Run 1', value: 'event-0-run-0' },
  { label: 'Run 7', value: 'event-2-run-6' },
];

/**
 * The first warning gets neither level nor text and so shows the defaults of the component; the
 * others set both.
 */
export const PartsDemonstration = () => (
  <div className="grid grid-cols-3 items-start gap-6">
    <Trees />
    <Switches />
    <div className="flex flex-col gap-2">
      <WarningMessage isFullWidth />
      <WarningMessage isFullWidth condensed level="yellow" text="The run has no tyres yet." />
      <WarningMessage isFullWidth condensed level="neutral" text="Laps come from the timing service." />
      <WarningMessage isFullWidth condensed level="success" text="All 14 laps have been linked." />
    </div>
  </div>
);

function Trees() {
  // One selection serves three trees: a choice in the first or in the short list shows in the
  // other and in the read-only one. The condensed and the empty tree are given no value.
  const [chosen, setChosen] = useState(chosenRuns);
  return (
    <div className="flex flex-col gap-2">
      <TreeView label="Runs" data={season} value={chosen} onChange={setChosen} labelAsPath displayAlsoIndividualKey />
      <TreeView label="Runs, condensed" data={season} condensed />
      <TreeView label="Runs, read-only" data={season} value={chosen} isReadOnly />
      <TreeView label="No runs" data={[]} />
      <TreeView
        label="First events"
        data={season.slice(0, 3)}
        value={chosen}
        onChange={setChosen}
        onlyShowList
        condensed
      />
    </div>
  );
}

function Switches() {
  const [isOn, setIsOn] = useState(true);
  // The button turns this over, while the popup can only set it to false through onClose.
  const [isOpen, setIsOpen] = useState(false);
  // The element is kept in state, not in a ref object: React calls the setter once the span is
  // mounted, and the render that follows hands the popup its anchor. A ref object would be filled
  // without a new render, and the popup could be left with null.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  // Spread into each toggle, so they switch together. The disabled one gets the same setter and
  // follows when another is pressed.
  const toggle = { enabled: isOn, setEnabled: setIsOn };
  return (
    <div className="flex flex-col items-start gap-3">
      <div className="flex items-center gap-2">
        <Toggle {...toggle} label="Live" />
        <Toggle {...toggle} label="Live, disabled" disabled />
        <ToolbarSeparator />
        <Toggle {...toggle} label="Locked" enabledIcon={LockOpen} disabledIcon={Lock} />
        <Toggle {...toggle} label="Locked, condensed" enabledIcon={LockOpen} disabledIcon={Lock} condensed />
      </div>
      <PlainBase label="Choices in one frame" labelOnly>
        <div className="flex gap-1">
          <PlainButton skipBase variant="primary" onClick={() => {}}>
            Dry
          </PlainButton>
          <PlainButton skipBase onClick={() => {}}>
            Wet
          </PlainButton>
          <PlainButton skipBase faIcon={Star} onClick={() => {}} aria-label="Favourite" />
        </div>
      </PlainBase>
      <span ref={setAnchor}>
        <Button onClick={() => setIsOpen(!isOpen)}>Open a panel</Button>
      </span>
      <StyledPopup open={isOpen} floatingPositionRef={anchor} title="Panel" onClose={() => setIsOpen(false)}>
        Hangs from its button and closes on a press outside.
      </StyledPopup>
      <ImportFromFileButton onReaderLoad={() => {}} autoWidth />
    </div>
  );
}
