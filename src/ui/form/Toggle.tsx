/*
 * Draws an on/off switch on top of Base UI's Switch, with an optional icon in the knob for each
 * state. The caller holds the state: a press only calls `setEnabled`, and the knob moves once
 * `enabled` has changed.
 */
import { Switch } from '@base-ui/react/switch';
import { cn } from '../cn.ts';
import type { LucideIcon } from '../icons.ts';

type ToggleProps = {
  enabled: boolean;
  setEnabled: (enabled: boolean) => void;
  disabled?: boolean;
  /** name for assistive technology */
  label?: string;
  /** in the knob while the switch is off: what pressing it enables */
  enabledIcon?: LucideIcon;
  /** in the knob while the switch is on */
  disabledIcon?: LucideIcon;
  /**
   * Track, knob and shift must shrink together. On Tailwind's default scale the track is 44px
   * wide, less 4px of padding and a knob of 20px, which leaves a shift of 20px; condensed it is 36
   * - 4 - 16 = 16px.
   */
  condensed?: boolean;
  toggleTestID?: string;
};

export function Toggle({
  enabled,
  setEnabled,
  disabled,
  label,
  enabledIcon: WhileOff,
  disabledIcon: WhileOn,
  condensed,
  toggleTestID,
}: ToggleProps) {
  // Both icons share one grid cell and stay mounted, so that one can fade into the other in the
  // same place.
  const icon = 'col-start-1 row-start-1 transition-opacity';
  const shown = 'opacity-100 duration-200';
  const hidden = 'opacity-0 duration-100';
  const size = condensed ? 10 : 12;
  return (
    <Switch.Root
      checked={enabled}
      onCheckedChange={setEnabled}
      disabled={disabled}
      aria-label={label}
      data-testid={toggleTestID}
      className={cn(
        'inline-flex h-6 w-11 shrink-0 rounded-full bg-off p-0.5 transition-colors duration-200 data-checked:bg-accent-fill data-disabled:opacity-50',
        condensed && 'h-5 w-9',
      )}
    >
      <Switch.Thumb
        className={cn(
          'grid size-5 place-items-center rounded-full bg-white text-black transition-transform duration-200 data-checked:translate-x-5',
          condensed && 'size-4 data-checked:translate-x-4',
        )}
      >
        {WhileOff && <WhileOff aria-hidden size={size} className={cn(icon, enabled ? hidden : shown)} />}
        {WhileOn && (
          <WhileOn aria-hidden size={size} className={cn(icon, 'text-accent-fill', enabled ? shown : hidden)} />
        )}
      </Switch.Thumb>
    </Switch.Root>
  );
}
