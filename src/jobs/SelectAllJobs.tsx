import { CheckBox } from '../ui/StyledCheckBox.tsx';

interface SelectAllJobsProps {
  selected: number;
  all: number;
  onChange: (isAll: boolean) => void;
}

/** Ticked while anything is selected, and dimmed while that isn't all. */
export const SelectAllJobs = ({ selected, all, onChange }: SelectAllJobsProps) => (
  <CheckBox
    ref={(box) => {
      if (box) box.indeterminate = selected > 0 && selected < all;
    }}
    aria-label="Select all"
    className={selected > 0 && selected < all ? 'opacity-50' : undefined}
    checked={selected > 0}
    onChange={() => onChange(selected < all)}
  />
);
