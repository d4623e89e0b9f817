// The look of every field, in every form:
//   fieldFrame(look)      classes of the frame: size, state border, change mark, lock
//   fieldColours(colours) style for a ground that the caller chose, with readable text
//   formFields            classes of a form element, which sets the size of all fields in it; barFields: of a bar
//   FieldFrame            the frame with grey texts before and after its control, and a tooltip
//   shownWhole            class of a frame that gives up its unit before its value is cut
//   widthOf(text)         what that value takes
//   FieldLabel            the label line over a field, with the mark of a required one
//   FieldMessage          what is wrong with a value, under its field; drawn without a message, it keeps the space
import type { CSSProperties, MouseEvent, ReactNode } from 'react';
import { getContrastYIQ } from '../domain/colours.ts';
import { cn } from './cn.ts';
import { useToolTip } from './useToolTip.tsx';

export type FieldState = 'idle' | 'editing' | 'inprogress' | 'error';

export type FieldLook = {
  /** What the value is doing: being saved is amber, refused is red. */
  state?: FieldState;
  /** Differs from its reference, such as the previous run or the compared setup. */
  hasChanged?: boolean;
  /** The owning record takes no changes. */
  locked?: boolean;
  disabled?: boolean;
  /** Shown in a field's place, but never written there. */
  readOnly?: boolean;
  /** "compact" for values that save themselves and tables, "form" for forms. */
  size?: 'compact' | 'form';
  /** In a table: no frame of its own until the pointer or the focus is on it. */
  quiet?: boolean;
};

/**
 * The darker lower edge says "write here"; without it a value is read-only. `contain` keeps a keystroke from laying out
 * the whole page, which takes three times as long with 3,000 fields on it.
 */
export const fieldFrame = ({
  state,
  hasChanged,
  locked,
  disabled,
  readOnly,
  size = 'compact',
  quiet,
}: FieldLook = {}) =>
  cn(
    'flex min-w-0 items-center rounded-sm border border-line border-b-off',
    size === 'form'
      ? 'h-7 bg-control text-md text-text'
      : 'h-[var(--field-height,24px)] bg-[var(--field-ground,var(--color-field))] text-[length:var(--field-text,inherit)] text-strong contain-content',
    quiet && 'border-transparent bg-transparent hover:border-line hover:bg-field',
    (disabled || readOnly) && 'border-transparent hover:border-transparent',
    // An empty field of a form must still be seen.
    (readOnly || (disabled && size !== 'form')) && 'bg-transparent hover:bg-transparent',
    disabled && !locked && 'text-muted',
    'focus-within:border-accent focus-within:ring-1 focus-within:ring-accent',
    hasChanged && 'bg-changed text-black hover:bg-changed',
    state === 'inprogress' &&
      'border-warning-line ring-1 ring-warning-line focus-within:border-warning-line focus-within:ring-2 focus-within:ring-warning-line',
    state === 'error' &&
      'border-error ring-1 ring-error focus-within:border-error focus-within:ring-2 focus-within:ring-error',
    locked && 'opacity-50 print:opacity-100',
  );

/** On the bar over a list: all fields in it are as high as its buttons, and stand out from the page. */
export const barFields = '[--field-ground:var(--color-control)] [--field-height:28px] [--field-padding:8px]';

/** On a form element: all fields in it get one height, ground and text size, also those that are compact elsewhere. */
export const formFields = `${barFields} [--field-text:14px]`;

/** For the control inside a frame: it draws no frame and no focus ring of its own. */
export const fieldControl =
  'h-full w-full min-w-0 bg-transparent px-[var(--field-padding,6px)] text-ellipsis outline-none disabled:cursor-not-allowed';

/** What finds no room beside the control goes to a second line, which nobody sees. The control's flex basis is its need. */
export const shownWhole = 'flex-wrap content-start overflow-clip';

/** In widths of a digit: a mark and a blank have half of it, and a minus has a little more. */
export const widthOf = (text: string) =>
  (text.length + text.replace(/[^\p{L}\p{N}]/gu, '').length) / 2 + (text.startsWith('-') ? 0.2 : 0);

type FieldColours = { hasChanged?: boolean; backgroundColour?: string | null; textColour?: string | null };

export function fieldColours({ hasChanged, backgroundColour, textColour }: FieldColours): CSSProperties | undefined {
  if (hasChanged) return undefined;
  const ground = backgroundColour || undefined;
  const text = textColour || (ground?.startsWith('#') ? getContrastYIQ(ground, 'hard') : undefined);
  return ground || text ? { backgroundColor: ground, color: text } : undefined;
}

type FieldFrameProps = FieldLook &
  Omit<FieldColours, 'hasChanged'> & {
    prefix?: ReactNode;
    suffix?: ReactNode;
    tooltip?: string;
    className?: string;
    testId?: string;
    children: ReactNode;
  };

/** Who presses on the unit beside a figure means the figure. */
function enterControl(event: MouseEvent<HTMLElement>) {
  if (event.target !== event.currentTarget || event.button) return;
  event.preventDefault();
  event.currentTarget.querySelector<HTMLElement>('input, textarea, select')?.focus();
}

export function FieldFrame({
  prefix,
  suffix,
  tooltip,
  className,
  testId,
  children,
  backgroundColour,
  textColour,
  ...look
}: FieldFrameProps) {
  const tip = useToolTip({ content: tooltip });
  const style = fieldColours({ hasChanged: look.hasChanged, backgroundColour, textColour });
  const isForm = look.size === 'form';
  const aside = cn(
    'pointer-events-none shrink-0 whitespace-nowrap text-muted select-none',
    !isForm && 'text-xs',
    (look.hasChanged || style) && 'text-inherit',
  );
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only leads the pointer to the control in it
    <span
      onMouseDown={enterControl}
      className={cn(fieldFrame(look), className)}
      style={style}
      data-testid={testId}
      aria-disabled={look.locked || look.disabled || undefined}
      {...tip.anchor}
    >
      {prefix && <span className={cn(aside, isForm ? 'pl-2' : 'pl-1.5')}>{prefix}</span>}
      {children}
      {suffix && <span className={cn(aside, isForm ? 'pr-2' : 'pr-1.5')}>{suffix}</span>}
      {tip.toolTip}
    </span>
  );
}

type FieldLabelProps = { required?: boolean; className?: string; children?: ReactNode };

export const FieldLabel = ({ required, className, children }: FieldLabelProps) => (
  <span
    title={required ? 'Required field' : undefined}
    // The mark is a picture: the control itself tells assistive technology that it is required.
    className={cn('mb-1 block text-xs text-muted', required && 'required-mark', className)}
  >
    {children}
  </span>
);

/** Its line is there from the start, so that nothing jumps when a message comes. Half of it is the gap to the next field. */
export const FieldMessage = ({ testId, id, children }: { testId?: string; id?: string; children?: ReactNode }) => (
  <span role="alert" id={id} className="-mb-2 block min-h-4 text-2xs leading-4 text-error">
    {children && <span data-testid={testId}>{children}</span>}
  </span>
);
