/*
 * Draws native check boxes with a look of their own: the input stays a real one, and a tick laid
 * over it shows by CSS while it is checked. Two labelled variants build on that box, put it in a
 * row with its label and hand the remaining props on to the input. Whether it is checked is kept
 * by the input or by the caller, not here.
 */
import { type ComponentProps, type ReactNode, useId } from 'react';
import { CustomTooltipWrapper } from './CustomTooltipWrapper.tsx';
import { cn } from './cn.ts';
import { type FieldState, fieldColours } from './fieldLook.tsx';
import { Tick } from './Tick.tsx';

type CheckBoxProps = Omit<ComponentProps<'input'>, 'type'>;

/** The box of every check box of the older forms. */
export const CheckBox = ({ className, ...rest }: CheckBoxProps) => (
  <span className={cn('relative inline-grid size-3.5 shrink-0 place-items-center align-middle', className)}>
    <input
      type="checkbox"
      className="peer absolute inset-0 appearance-none rounded-sm border border-muted bg-field checked:border-accent-fill checked:bg-accent-fill disabled:border-off disabled:checked:bg-off data-[state=error]:ring-2 data-[state=error]:ring-error data-[state=inprogress]:ring-2 data-[state=inprogress]:ring-warning-line"
      {...rest}
    />
    <Tick size={12} className="hidden text-white peer-checked:block" />
  </span>
);

const row = 'inline-flex min-h-6 items-center gap-1.5';

type StyledCheckBoxProps = CheckBoxProps & {
  /** A text, or any element. */
  label?: ReactNode;
  /**
   * Reaches the label only when that is a string; an element brings its own classes.
   */
  labelClassName?: string;
  backgroundColour?: string | null;
  tooltip?: string;
  /** As of any field: being saved is amber, refused is red. */
  state?: FieldState;
};

export function StyledCheckBox({
  label,
  labelClassName,
  backgroundColour,
  tooltip,
  state,
  className,
  ...rest
}: StyledCheckBoxProps) {
  const ownId = useId();
  // Set after the spread below, so that the input and the `htmlFor` of its label agree, whether
  // the caller gave an id or not.
  const id = rest.id ?? ownId;
  return (
    <span className={cn(row, className)} style={fieldColours({ backgroundColour })}>
      <CustomTooltipWrapper content={tooltip} className="inline-flex">
        <CheckBox
          data-state={state}
          aria-busy={state === 'inprogress' || undefined}
          aria-description={tooltip}
          {...rest}
          id={id}
        />
      </CustomTooltipWrapper>
      {typeof label === 'string' ? (
        <label htmlFor={id} className={cn(rest.disabled && 'text-muted', labelClassName)}>
          {label}
        </label>
      ) : (
        label
      )}
    </span>
  );
}

type CheckBoxWithLabelProps = Omit<CheckBoxProps, 'className'> & {
  label?: ReactNode;
  hasChanged?: boolean;
  testid?: string;
  containerClassName?: string;
  /**
   * Lands on the span around the input, which sets the size of the box, and not on the input
   * itself.
   */
  inputClassName?: string;
};

export function CheckBoxWithLabel({
  label,
  hasChanged,
  testid,
  containerClassName,
  inputClassName,
  ...rest
}: CheckBoxWithLabelProps) {
  const ownId = useId();
  const id = rest.id ?? ownId;
  // On the tint of a changed value the text is black, so a disabled box is muted only while it is
  // unchanged.
  return (
    <span className={cn(row, hasChanged && 'rounded-sm bg-changed px-1 text-black', containerClassName)}>
      <CheckBox data-testid={testid} className={inputClassName} {...rest} id={id} />
      <label htmlFor={id} className={cn(rest.disabled && !hasChanged && 'text-muted')}>
        {label}
      </label>
    </span>
  );
}
