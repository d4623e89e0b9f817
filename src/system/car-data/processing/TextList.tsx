import type { ReactNode } from 'react';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { Plus, Trash2 } from '../../../ui/icons.ts';
import { StyledInputSmall } from '../../../ui/StyledInputSmall.tsx';
import { useWholeField } from '../../forms/useWholeField.ts';

type TextListProps = {
  /** Where the list stands in the form around. */
  name: string;
  /** What one entry is: "ext" */
  label: string;
  addText: string;
  /** The control of an entry; without it a text field. */
  control?: (entry: string, change: (entry: string) => void) => ReactNode;
  /** What stands under an entry. */
  below?: (entry: string) => ReactNode;
};

/** A list of texts. What is taken out goes wherever it stands. */
export function TextList({ name, label, addText, control, below }: TextListProps) {
  const [given, change] = useWholeField<(string | null)[] | null>(name);
  const entries = (given ?? []).filter((entry) => entry !== null);
  return (
    <div className="flex flex-col items-start gap-1">
      {entries.map((entry, index) => {
        const set = (text: string) => change(() => entries.with(index, text));
        return (
          <div key={index} className="flex w-full min-w-0 flex-col gap-1">
            <span className="flex items-center gap-1">
              {control?.(entry, set) ?? (
                <StyledInputSmall
                  aria-label={label}
                  className="min-w-0 flex-1"
                  value={entry}
                  onChange={({ currentTarget }) => set(currentTarget.value)}
                />
              )}
              <IconButton
                icon={Trash2}
                label={`Remove ${entry || label}`}
                isBesideField
                className="enabled:hover:text-error"
                onClick={() => change(() => entries.filter((one) => one !== entry))}
              />
            </span>
            {below?.(entry)}
          </div>
        );
      })}
      <Button condensed icon={Plus} onClick={() => change(() => [...entries, ''])}>
        {addText}
      </Button>
    </div>
  );
}
