/*
 * Draws the bar of switches and time fields that goes with a lap table. The switches show the
 * `options` handed in and report a change through `changeOption`, so they keep no state here. The
 * time fields take another way: each is tied by its name to a value of the run sheet, and the
 * context of that run sheet also gives the number for the hint beside the override.
 */
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { Info } from '../../ui/icons.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import type { LapTableOptions } from './lap-table-options.ts';

/**
 * The order here is the order on screen. An entry with `needsKpis` is left out while `hasKpis` is
 * false.
 */
const checkBoxes: { option: keyof LapTableOptions; label: string; needsKpis?: boolean }[] = [
  { option: 'showSessionTheo', label: 'Show Session Theo' },
  { option: 'showStats', label: 'Show Stats' },
  { option: 'showKPI', label: 'Show KPI', needsKpis: true },
  { option: 'reverseLapRows', label: 'Reverse Laps' },
  { option: 'showTimeRemaining', label: 'Show Time Remaining' },
];

interface OptionsBarProps {
  options: LapTableOptions;
  /**
   * Gets an object with just the flipped option, such as `{ showStats: true }` when it was off or
   * unset, not the whole set.
   */
  changeOption: (changed: LapTableOptions) => void;
  hasKpis: boolean;
}

export function OptionsBar({ options, changeOption, hasKpis }: OptionsBarProps) {
  // Without a run sheet this is undefined. The icon below asks for a number instead of a truthy
  // value, so 0 seconds still brings it up.
  const atStart = useRunSheetContext(({ runSheet }) => runSheet?.tSessionRemainingStartRun);
  return (
    <div className="flex flex-wrap items-center gap-x-4 px-2 pb-1 text-xs">
      {checkBoxes
        .filter(({ needsKpis }) => !needsKpis || hasKpis)
        .map(({ option, label }) => (
          <StyledCheckBox
            key={option}
            label={label}
            className="print:hidden"
            checked={!!options[option]}
            onChange={() => changeOption({ [option]: !options[option] })}
          />
        ))}
      <span className="flex items-center gap-1.5">
        Time Remaining Override:
        <RunSheetField
          name="tSessionRemainingOverride"
          type="time"
          aria-label="Time Remaining Override"
          className="w-20"
        />
        {typeof atStart === 'number' && (
          <Icon
            icon={Info}
            className="text-muted"
            content={`Session Time Manual Override active.\nSession time remaining start run: ${atStart}s`}
          />
        )}
      </span>
      <span className="flex items-center gap-1.5">
        Wait Before / Turnaround:
        <RunSheetField name="tWaitBeforeRun" type="time" aria-label="Wait Before" className="w-20" />
        <RunSheetField name="tGarageTurnaround" type="time" aria-label="Turnaround" className="w-20" disabled />
      </span>
    </div>
  );
}
