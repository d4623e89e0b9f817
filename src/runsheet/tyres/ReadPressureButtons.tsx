/*
 * Offers two buttons that copy pressures from the event's settings into the run sheet, one for the
 * start pressure and one for the target. Both are the same component and differ only in the field
 * they read and write, which has the same name in the event's defaults and in the tyre's record.
 */
import { corners } from '../../domain/corners.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useWriteRunSheet } from '../../runs/data/useWriteRunSheet.ts';
import { IconButton } from '../../ui/Button.tsx';
import { Download } from '../../ui/icons.ts';
import { useTyreEventDefaults } from './tyre-event-defaults.ts';

interface ReadPressureButtonProps {
  field: 'pTyreStartRun' | 'pTyreTarget';
  label: string;
}

/** Takes the event's pressures for the tyres on the car. A corner about which the event says nothing keeps its own. */
function ReadPressureButton({ field, label }: ReadPressureButtonProps) {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const { pressures, isAvailable } = useTyreEventDefaults();
  const write = useWriteRunSheet();
  const read = () => {
    const known = corners.flatMap((corner) => {
      const defaults = pressures[corner];
      // A corner with defaults but no value for this field is written as null, which clears what
      // stood there.
      return defaults ? [[`tyre${corner}`, { [field]: defaults[field] ?? null }]] : [];
    });
    // Nothing is written when no corner has defaults.
    if (known.length) write(Object.fromEntries(known));
  };
  return (
    <IconButton
      icon={Download}
      small
      tabIndex={-1}
      label={label}
      disabled={!isEditable || !isAvailable}
      onClick={read}
    />
  );
}

export const ReadDefaultPressureButton = () => (
  <ReadPressureButton field="pTyreStartRun" label="Read default pressure from event settings" />
);

export const ReadTargetPressureButton = () => (
  <ReadPressureButton field="pTyreTarget" label="Read target pressure from event settings" />
);
