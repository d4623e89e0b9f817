import { type KeyboardEvent, useRef } from 'react';
import { Button } from '../../ui/Button.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { StyledInput } from '../../ui/stateful-form/StyledInput.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

/** A car as a season's forms enter it; both as typed. */
export interface ContestantEntry {
  startNumber: string;
  class: string;
}

/** One that a new season will have; `isStored` once the server has it. */
export type PendingContestant = ContestantEntry & { isStored?: boolean };

export const noEntry: ContestantEntry = { startNumber: '', class: '' };
export const isTyped = (entry: ContestantEntry) => !!(entry.startNumber || entry.class).trim();

type Contestants = readonly { startNumber?: string | null }[];
const isDuplicate = ({ startNumber }: ContestantEntry, contestants: Contestants) =>
  contestants.some((contestant) => contestant.startNumber === startNumber);
export const canAdd = (entry: ContestantEntry, contestants: Contestants) =>
  entry.startNumber.trim() !== '' && !isDuplicate(entry, contestants);

interface AddContestantToSeasonProps {
  /** What is typed and not added yet. */
  entry: ContestantEntry;
  setEntry: (entry: ContestantEntry) => void;
  onClick: (entry: ContestantEntry) => void;
}

/** Enters one car after the other. The form around holds those that are there already, as `contestants`. */
export function AddContestantToSeason({ entry, setEntry, onClick }: AddContestantToSeasonProps) {
  const contestants: Contestants = useStatefulField('contestants').value ?? [];
  const startNumber = useRef<HTMLInputElement>(null);
  const isComplete = canAdd(entry, contestants);

  const add = () => {
    if (!isComplete) return;
    onClick(entry);
    setEntry(noEntry);
    startNumber.current?.focus();
  };
  const pressKey = (event: KeyboardEvent) => {
    if (event.key !== 'Enter') return;
    // Enter belongs to this line, not to the form around it.
    event.preventDefault();
    add();
  };

  return (
    <div className="flex flex-col gap-2">
      <p className="font-medium">Add a contestant for this season</p>
      <div className="grid grid-cols-[1fr_1fr_auto] items-end gap-2">
        <StyledInput
          ref={startNumber}
          label="Start Number"
          value={entry.startNumber}
          onChange={({ target }) => setEntry({ ...entry, startNumber: target.value })}
          onKeyDown={pressKey}
        />
        <StyledInput
          label="Class"
          value={entry.class}
          onChange={({ target }) => setEntry({ ...entry, class: target.value })}
          onKeyDown={pressKey}
        />
        <Button disabled={!isComplete} onClick={add}>
          Add Contestant to Season
        </Button>
      </div>
      {isDuplicate(entry, contestants) && (
        <WarningMessage condensed text="Duplicate contestant numbers are not allowed" classNames="mx-0" />
      )}
    </div>
  );
}
