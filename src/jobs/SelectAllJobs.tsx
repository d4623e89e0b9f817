import { CheckBox } from '../ui/StyledCheckBox.tsx';

interface SelectAllJobsProps {
  selected: ReadonlySet<string>;
  /** Those that the action is for. */
  meant: readonly string[];
  setSelected: (ids: readonly string[]) => void;
}

/** Ticked while anything is selected, and dimmed while that isn't all. */
export function SelectAllJobs({ selected, meant, setSelected }: SelectAllJobsProps) {
  const isAll = meant.every((id) => selected.has(id));
  const isPartly = selected.size > 0 && !isAll;
  return (
    <CheckBox
      ref={(box) => {
        if (box) box.indeterminate = isPartly;
      }}
      aria-label="Select all"
      className={isPartly ? 'opacity-50' : undefined}
      checked={selected.size > 0}
      disabled={!meant.length && !selected.size}
      onChange={() => setSelected(isAll ? [] : meant)}
    />
  );
}
