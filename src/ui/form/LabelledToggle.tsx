import type { ComponentProps } from 'react';
import { Toggle } from './Toggle.tsx';

type LabelledToggleProps = Omit<ComponentProps<typeof Toggle>, 'condensed'> & {
  label: string;
  /** What stands beside it, where that isn't its name. */
  text?: string;
};

/** A switch in a row of controls, with its name beside it, which can be pressed as well. */
export const LabelledToggle = ({ text, ...toggle }: LabelledToggleProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the switch is its control
  <label className="flex items-center gap-2">
    <Toggle condensed {...toggle} />
    <span aria-hidden>{text ?? toggle.label}</span>
  </label>
);
