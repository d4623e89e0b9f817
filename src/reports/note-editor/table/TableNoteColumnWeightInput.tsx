/*
 * Edits the weight of one table column as a whole number from 1 up. Valid numbers reach the parent
 * while they are typed, and leaving the field saves.
 */
import { useState } from 'react';
import { Input } from '../../../ui/Input.tsx';

interface TableNoteColumnWeightInputProps {
  weight: number;
  /** "Width of column 2" */
  label: string;
  onChange: (weight: number) => void;
  onSave: () => void;
}

/**
 * "2.7" gives 2, while "0", "-3" and an empty field give undefined, as NaN is not greater than 0.
 */
const wholeNumber = (text: string) => {
  const number = Number.parseInt(text, 10);
  return number > 0 ? number : undefined;
};

/** How wide a column is beside the others. */
export function TableNoteColumnWeightInput({ weight, label, onChange, onSave }: TableNoteColumnWeightInputProps) {
  // Set only while somebody types. Without it, clearing the field would bring the old weight back
  // at once.
  const [typed, setTyped] = useState<string>();
  return (
    <Input
      inputSize="condensed"
      type="number"
      min={1}
      step={1}
      aria-label={label}
      tooltip="Column width"
      value={typed ?? weight}
      className="w-14"
      onChange={({ currentTarget }) => {
        setTyped(currentTarget.value);
        const next = wholeNumber(currentTarget.value);
        if (next) onChange(next);
      }}
      onBlur={() => {
        if (typed !== undefined && wholeNumber(typed)) onSave();
        setTyped(undefined);
      }}
    />
  );
}
