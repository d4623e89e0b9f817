import { type KeyboardEvent, useRef, useState } from 'react';
import { Button } from '../../ui/Button.tsx';
import { useLegacyField } from '../../ui/older-form/LegacyForm.tsx';
import { StyledInput } from '../../ui/older-form/StyledInput.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

/** A car as a season's forms enter it; both as typed. */
interface ContestantEntry {
  startNumber: string;
  class: string;
}

/** One that a new season will have; `isStored` once the server has it. */
export type PendingContestant = ContestantEntry & { isStored?: boolean };

const empty: ContestantEntry = { startNumber: '', class: '' };

/** Enters one car after the other. The form around holds those that are there already, as `contestants`. */
export function AddContestantToSeason({ onClick }: { onClick: (entry: ContestantEntry) => void }) {
  const contestants: readonly { startNumber?: string | null }[] = useLegacyField('contestants').value ?? [];
  const [entry, setEntry] = useState(empty);
  const startNumber = useRef<HTMLInputElement>(null);
  const isDuplicate = contestants.some((contestant) => contestant.startNumber === entry.startNumber);
  const isComplete = entry.startNumber.trim() !== '' && !isDuplicate;

  const add = () => {
    if (!isComplete) return;
    onClick(entry);
    setEntry(empty);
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
      {isDuplicate && (
        <WarningMessage condensed text="Duplicate contestant numbers are not allowed" classNames="mx-0" />
      )}
    </div>
  );
}
