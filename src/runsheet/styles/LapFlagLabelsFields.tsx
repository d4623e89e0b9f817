/*
 * Shows a foldable section with a text input for each lap type, next to a warning that it is
 * deprecated. The labels belong to the caller: an edit hands back a whole new map through
 * `onChange`, and the component itself holds no more than its folded state.
 */
import { useState } from 'react';
import { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import type { LapFlagLabelsInput } from '../../api/generated/types.ts';
import { FoldButton } from '../../ui/FoldButton.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

interface LapFlagLabelsFieldsProps {
  /**
   * A lap type that is missing or null shows as an empty input, and an emptied input is stored as
   * null, not as an empty text.
   */
  labels: LapFlagLabelsInput;
  onChange: (labels: LapFlagLabelsInput) => void;
}

/** What this style calls each lap type. */
export function LapFlagLabelsFields({ labels, onChange }: LapFlagLabelsFieldsProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <section className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center gap-2">
        <h2 className="font-semibold text-strong">
          <FoldButton isOpen={isOpen} setOpen={setOpen} className="h-7 pr-1">
            Lap Flag Labels
          </FoldButton>
        </h2>
        <WarningMessage
          level="yellow"
          isFixed
          classNames="mx-0 px-2 py-0.5"
          text="Deprecated: set lap names and colors in the race series edit page"
        />
      </div>
      {isOpen && (
        <div className="grid max-w-192 grid-cols-3 gap-2">
          {Object.values(EnumLapType).map((lapType) => (
            <PlainInput
              key={lapType}
              label={lapType}
              value={labels[lapType] ?? ''}
              onChange={(text) => onChange({ ...labels, [lapType]: text || null })}
            />
          ))}
        </div>
      )}
    </section>
  );
}
