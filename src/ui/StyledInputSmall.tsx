import { cn } from './cn.ts';
import { Input, type InputProps } from './Input.tsx';
import { Labelled } from './Labelled.tsx';

type StyledInputSmallProps = Omit<InputProps, 'inputSize'> & {
  label?: string;
  /** A plain text of fixed width in place of the input. */
  isDisplayOnly?: boolean;
};

/** The compact input of tables. */
export function StyledInputSmall({ label, isDisplayOnly, textAlign = 'left', ...input }: StyledInputSmallProps) {
  const control = isDisplayOnly ? (
    <span
      className={cn('inline-block min-h-6 w-24 truncate px-1.5 py-0.5', input.isFallbackValue && 'italic')}
      style={{ textAlign }}
    >
      {input.value}
    </span>
  ) : (
    <Input inputSize="condensed" textAlign={textAlign} {...input} />
  );
  return label ? <Labelled label={label}>{control}</Labelled> : control;
}
