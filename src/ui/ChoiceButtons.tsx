/*
 * Lets the user pick one of a few strings from a row of buttons that act as a radio group. The
 * choice is held by the parent: `value` comes in, a press goes out through `onChange`, and nothing
 * is kept here.
 */
import { Radio } from '@base-ui/react/radio';
import { RadioGroup } from '@base-ui/react/radio-group';
import { CustomTooltipWrapper } from './CustomTooltipWrapper.tsx';

/**
 * `value` is also the React key, so it must be unique among the choices.
 */
type Choice<Value extends string> = { value: Value; label: string; toolTip?: string };
type ChoiceButtonsProps<Value extends string> = {
  label: string;
  choices: readonly Choice<Value>[];
  /**
   * Null and undefined are turned into a string for the group, which so stays controlled.
   */
  value?: Value | null;
  onChange: (value: Value) => void;
};

/** One of a few, in a row. */
export const ChoiceButtons = <Value extends string>({ label, choices, value, onChange }: ChoiceButtonsProps<Value>) => (
  <RadioGroup
    aria-label={label}
    value={value ?? ''}
    onValueChange={(chosen) => onChange(chosen as Value)}
    className="flex flex-wrap gap-2"
  >
    {choices.map((choice) => (
      <CustomTooltipWrapper key={choice.value} content={choice.toolTip}>
        <Radio.Root
          value={choice.value}
          nativeButton
          render={<button type="button" />}
          className="h-7 min-w-24 rounded-sm border border-line bg-surface px-3 font-medium hover:bg-hover data-checked:border-accent data-checked:bg-accent-soft data-checked:text-accent"
        >
          {choice.label}
        </Radio.Root>
      </CustomTooltipWrapper>
    ))}
  </RadioGroup>
);
