import { type FocusEvent, type ReactNode, useEffect, useId, useState } from 'react';
import type { PlacesType, PositionStrategy } from 'react-tooltip';
import { lazily } from './lazily.tsx';

export type ToolTipPlace = PlacesType;

export type ToolTipText = {
  /** Plain text; line breaks stay. */
  content?: unknown;
  /** Takes the place of a text. */
  contentElement?: ReactNode;
  place?: ToolTipPlace;
  positionStrategy?: PositionStrategy;
};

// The first screen does without its code.
const ToolTipBase = lazily(() => import('./ToolTipBase.tsx'), 'ToolTipBase', null);

const showDelay = 300;

// Only one anchor at a time has the pointer or the focus.
let timer: ReturnType<typeof setTimeout> | undefined;
let waiting: string | undefined;

/**
 * Binds a tooltip to any element: spread `anchor` on it and render `toolTip` beside it. The tooltip exists only while it
 * shows, since a run sheet has thousands of anchors.
 */
export function useToolTip({ content, contentElement, place, positionStrategy }: ToolTipText) {
  const id = useId();
  const [open, setOpen] = useState(false);
  const text = typeof content === 'string' ? content : undefined;
  const body = text === undefined ? contentElement : undefined;
  const hasText = !!text || !!body;
  useEffect(() => {
    // Why a value is refused comes while one types: the focus is there already.
    const { activeElement } = document;
    if (!hasText || !activeElement?.matches(':focus-visible')) return;
    if (activeElement.closest('[data-tooltip-id]')?.getAttribute('data-tooltip-id') === id) setOpen(true);
  }, [hasText, id]);
  // An anchor that goes doesn't say that the pointer left it.
  useEffect(() => () => (waiting === id ? clearTimeout(timer) : undefined), [id]);
  if (!hasText) {
    // Nobody would hear the pointer leave, and the next text would show by itself.
    if (open) setOpen(false);
    return { anchor: {}, toolTip: null };
  }

  const show = () => {
    clearTimeout(timer);
    waiting = id;
    timer = setTimeout(() => setOpen(true), showDelay);
  };
  const hide = () => {
    clearTimeout(timer);
    setOpen(false);
  };
  return {
    anchor: {
      'data-tooltip-id': id,
      'data-tooltip-content': text,
      // Pointer events also reach disabled buttons, which often need the explanation most.
      onPointerEnter: show,
      onPointerLeave: hide,
      onPointerDown: hide,
      onFocus: ({ target }: FocusEvent) => {
        if (target.matches(':focus-visible')) show();
      },
      onBlur: hide,
    },
    toolTip: open && (
      <ToolTipBase
        id={id}
        place={place}
        positionStrategy={positionStrategy}
        isOpen
        setIsOpen={(stays) => stays || hide()}
      >
        {body}
      </ToolTipBase>
    ),
  };
}
