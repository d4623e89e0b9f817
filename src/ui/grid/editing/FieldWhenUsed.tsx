import { type CSSProperties, type ReactNode, type RefCallback, useState } from 'react';
import { flushSync } from 'react-dom';
import { enterField } from './enterField.ts';

interface FieldWhenUsedProps {
  label: string;
  /** How the value reads in the field. */
  shown: string;
  isChoice?: boolean;
  disabled?: boolean;
  /** It has to be a field though nobody uses it. */
  isOpen?: boolean;
  /** of the field, and of what stands in its place */
  className: string;
  style?: CSSProperties;
  /** The field. It gets the focus by this `ref`. */
  children: (takeFocus?: RefCallback<HTMLElement>) => ReactNode;
}

const choice = { tabIndex: 0, role: 'combobox', 'aria-haspopup': 'listbox', 'aria-expanded': false } as const;
/** Editable for whatever writes into a field without a key or a click before. */
const text = {
  tabIndex: 0,
  role: 'textbox',
  contentEditable: 'plaintext-only',
  suppressContentEditableWarning: true,
} as const;

/**
 * A text that looks like a field, and gives way to the field when the pointer or the focus comes: a grid has thousands of
 * them, and a real one takes the browser many times as long to draw.
 */
export function FieldWhenUsed({
  label,
  shown,
  isChoice,
  disabled,
  isOpen,
  className,
  style,
  children,
}: FieldWhenUsedProps) {
  const [usedBy, setUsedBy] = useState<'pointer' | 'focus'>();
  // What was open stays a field: it may have the focus.
  if (isOpen && !usedBy) setUsedBy('pointer');
  if (usedBy === 'focus') {
    const goOn = (field: HTMLElement | null) => {
      enterField(field);
      if (field) setUsedBy('pointer');
    };
    return (
      <>
        {children(goOn)}
        {/* It keeps the focus until then: if the grid lost that on the way, all cells would get their styles anew. */}
        <span {...(isChoice ? choice : text)} className="sr-only" aria-hidden />
      </>
    );
  }
  if (usedBy || isOpen) return children();

  // At once: the click that follows is for the field.
  const enter = () => flushSync(() => setUsedBy('pointer'));
  const ways = {
    'data-field': '',
    onFocus: () => setUsedBy('focus'),
    onPointerEnter: enter,
    onDragEnter: enter,
  };
  return (
    <>
      {null}
      {/* biome-ignore lint/a11y/useAriaPropsSupportedByRole: it always has one of the two roles */}
      <span
        {...(isChoice ? choice : text)}
        {...(disabled ? { tabIndex: undefined, 'aria-disabled': true } : ways)}
        aria-label={label}
        className={className}
        style={style}
      >
        {shown}
      </span>
    </>
  );
}
