import { type CSSProperties, type MouseEvent, type ReactNode, type Ref, useId } from 'react';
import { cn } from '../cn.ts';
import { useToolTip } from '../useToolTip.tsx';
import { type CustomFormSettings, usePlainSettings } from './CustomFormContext.ts';
import { type PlainStatus, plainBaseClasses, plainBaseDefaults } from './plainBaseClasses.ts';

/** What every plain control accepts besides its own properties. */
export type PlainFrameProps = CustomFormSettings & {
  label?: string;
  /** marks the label with " *", unless its text ends so */
  isRequired?: boolean;
  labelPosition?: 'above' | 'before' | 'after';
  status?: PlainStatus;
  readOnly?: boolean;
  /** shown as the tip of the input area, in place of `toolTipText` */
  error?: string;
  toolTipText?: string;
  className?: string;
  labelClassName?: string;
  inputWrapperClassName?: string;
  inputWrapperStyles?: CSSProperties;
};

type PlainBaseProps = PlainFrameProps & {
  /**
   * Id of the control that the label names; needed where the input area holds more than one. Null: the control has a
   * name of its own, and the label is only read beside it.
   */
  controlId?: string | null;
  onLabelClick?: () => void;
  /** The children stand under the label without an input area: a labelled group of controls. */
  labelOnly?: boolean;
  /** The spacing goes to the input area itself, not to each child. */
  applyPaddingOutsideInput?: boolean;
  inputWrapperRef?: Ref<HTMLSpanElement>;
  children?: ReactNode;
};

const layouts = {
  above: 'flex-col',
  before: 'flex-row items-baseline gap-1.5',
  after: 'flex-row-reverse items-baseline justify-end gap-1.5',
};

const labelSizes = {
  above: { normal: 'mb-1 text-xs', sm: 'mb-0.5 text-2xs' },
  before: { normal: 'text-md', sm: 'text-xs' },
  after: { normal: 'text-md', sm: 'text-xs' },
};

const frames = {
  normal: 'border-line border-b-off focus-within:border-accent focus-within:ring-1 focus-within:ring-accent',
  error: 'border-error ring-1 ring-error focus-within:ring-2',
  warning: 'border-warning-line ring-1 ring-warning-line focus-within:ring-2',
};

const childSpacing = {
  loose: '*:px-2 *:py-1.5',
  normal: '*:px-2 *:py-1',
  tight: '*:px-1.5 *:py-0.5',
  _internal_only_none: '*:p-0',
};

/** The frame of every plain control: a label and a bordered input area. */
export function PlainBase(props: PlainBaseProps) {
  const { label, size, spacing, disabled, loading, preserveLabelSpaceWhenEmpty, ...rest } = usePlainSettings(props);
  const { labelPosition = plainBaseDefaults.labelPosition, status = 'normal', controlId, labelOnly } = rest;
  const id = useId();
  const tip = useToolTip({ content: rest.error || rest.toolTipText });
  const interactive = !disabled && !loading && !rest.readOnly;

  const clickLabel = (event: MouseEvent) => {
    if (!rest.onLabelClick || !interactive) return;
    event.preventDefault();
    event.stopPropagation();
    rest.onLabelClick();
  };

  const LabelText = controlId ? 'label' : 'span';
  const labelLine = (label || preserveLabelSpaceWhenEmpty) && (
    <LabelText
      id={`${id}label`}
      htmlFor={controlId ?? undefined}
      onClick={clickLabel}
      className={cn(
        'block max-w-full shrink-0 truncate text-muted',
        labelSizes[labelPosition][size],
        plainBaseClasses.keepHeightWhenEmpty,
        // Drawn, not written: the control's name stays the label's text.
        rest.isRequired && !label?.endsWith('*') && 'after:content-["_*"_/_""]',
        rest.labelClassName,
      )}
    >
      {label}
    </LabelText>
  );

  const outer = cn('flex w-full min-w-0', layouts[labelPosition], disabled && 'opacity-60', rest.className);
  if (labelOnly)
    return (
      // biome-ignore lint/a11y/useSemanticElements: a fieldset doesn't lay out its legend in a row
      <div role="group" aria-labelledby={label ? `${id}label` : undefined} className={outer}>
        {labelLine}
        {rest.children}
      </div>
    );

  const area = (
    <span
      ref={rest.inputWrapperRef}
      {...((rest.error || rest.toolTipText) && tip.anchor)}
      aria-disabled={disabled || undefined}
      style={rest.inputWrapperStyles}
      className={cn(
        'flex w-full min-w-0 overflow-hidden rounded-sm border *:min-w-0 *:flex-1 *:border-0 *:outline-none',
        plainBaseClasses.backgroundColor,
        plainBaseClasses.textColor,
        plainBaseClasses.size[size],
        rest.applyPaddingOutsideInput ? plainBaseClasses.spacing[spacing] : childSpacing[spacing],
        frames[status],
        // The darker lower edge says "write here".
        rest.readOnly && 'border-b-line bg-transparent *:cursor-default',
        loading && 'text-muted *:cursor-progress',
        disabled && 'text-muted *:cursor-not-allowed',
        rest.inputWrapperClassName,
      )}
    >
      {rest.children}
    </span>
  );

  // A label around everything names whatever control it finds; one with a name of its own would lose it.
  const Outer = label && controlId === undefined ? 'label' : 'div';
  return (
    <>
      <Outer className={outer}>
        {labelLine}
        {area}
      </Outer>
      {tip.toolTip}
    </>
  );
}
