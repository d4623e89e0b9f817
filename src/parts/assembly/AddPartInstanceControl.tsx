/*
 * Renders the cell in which a part gets a location and is then built into the assembly. The chosen
 * location gates everything: without it neither button nor the Enter key writes. Both ways of
 * adding meet in `place`, which sends the same record either for this assembly alone or with a
 * session ID, the latter after a confirmation. After a successful write the focus moves on from
 * the grid row and the parent hears which part was placed.
 */
import { type KeyboardEvent, useRef, useState } from 'react';
import type { EnumReadingLocation } from '../../api/generated/enumerations/EnumReadingLocation.ts';
import type { PartForAvailablePartsForAssemblyEditPageVars } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { Button } from '../../ui/Button.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { ListPlus } from '../../ui/icons.ts';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { locationsOfSpecification } from '../fields/reading-locations.ts';
import { ForwardConfirm } from './ForwardConfirm.tsx';
import { focusNextControl } from './focusNextControl.ts';
import { usePlacePart } from './usePlacePart.ts';

export type AvailablePart = PartForAvailablePartsForAssemblyEditPageVars;

interface AddPartInstanceControlProps {
  assemblyID: string;
  part: AvailablePart;
  run: { sessionID?: string; obstacle?: string };
  onPlaced: (partID: string) => void;
}

/** Where a part may sit: what it says itself, else its specification. */
const locationsOf = ({ readingLocationOverride, specification }: AvailablePart) =>
  readingLocationOverride?.length ? present(readingLocationOverride) : locationsOfSpecification(specification);

/** Builds the part of a row in, at the chosen place. The Enter key does it, too. */
export function AddPartInstanceControl({ assemblyID, part, run, onPlaced }: AddPartInstanceControlProps) {
  const locations = locationsOf(part);
  // A single possible location is preselected, so such a part needs one click; with two or more
  // the select starts at '' and the buttons stay disabled. The initial value is read on mount
  // only, so a different part needs a new instance of this control.
  const [chosen, setLocation] = useState<EnumReadingLocation | ''>(locations.length === 1 ? locations[0] : '');
  const location = chosen || undefined;
  const add = usePlacePart('Part instance created');
  const forward = usePlacePart('Part instance added to all assemblies in session');
  // Either write blocks both buttons and the Enter key, so a part can't be sent a second time
  // while the first answer is outstanding.
  const isPending = add.isPending || forward.isPending;
  const frame = useRef<HTMLSpanElement>(null);

  function place(sessionID?: string) {
    // The Enter key gets here without passing a disabled button, so the check is repeated.
    if (!location || isPending) return;
    // Where a colleague is building, too, the news may come before the answer and take these controls away.
    const row = frame.current?.closest('.ag-row');
    const { specificationID, specification } = part;
    const record = {
      partID: part._id,
      parentID: assemblyID,
      readingLocation: location,
      specificationID,
      specificationGroupID: specification?.specificationGroupID,
    };
    // Focus and `onPlaced` follow success only. A rejected write ends in the empty handler, which
    // leaves the chosen location in place for another try.
    return (sessionID ? forward : add)({ record, sessionID }).then(
      () => {
        if (row) focusNextControl(row);
        onPlaced(part._id);
      },
      () => {},
    );
  }
  const question = useDialog(({ open, setOpen }) => (
    <ForwardConfirm
      open={open}
      setOpen={setOpen}
      onConfirm={() => {
        // The dialog closes before the write starts; from then on the pending state of the buttons
        // shows the progress.
        setOpen(false);
        void place(run.sessionID);
      }}
    />
  ));
  const pressKey = (event: KeyboardEvent) => {
    if (event.key !== 'Enter') return;
    // Keeps the browser's own reaction to Enter on a select from running beside the write.
    event.preventDefault();
    void place();
  };

  return (
    <span ref={frame} className="flex h-full items-center gap-1">
      <span className="w-40">
        <StyledSelectSmall
          aria-label={`Location of ${part.reference}`}
          value={chosen}
          onChange={({ currentTarget }) => setLocation(currentTarget.value as EnumReadingLocation | '')}
          onKeyDown={pressKey}
        >
          <option value="" aria-label="None" />
          {locations.map((one) => (
            <option key={one}>{one}</option>
          ))}
        </StyledSelectSmall>
      </span>
      <Button
        condensed
        toolTip={location ?? 'Select a location'}
        disabled={!location || isPending}
        isLoading={isPending}
        onClick={() => void place()}
      >
        Add
      </Button>
      <Button
        condensed
        icon={ListPlus}
        aria-label="Forward add"
        toolTip={run.obstacle ?? 'Click to forward add'}
        disabled={!location || !!run.obstacle || isPending}
        onClick={question.open}
      />
      {question.dialog}
    </span>
  );
}
