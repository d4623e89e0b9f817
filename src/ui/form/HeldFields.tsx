import { type ReactNode, useContext, useLayoutEffect, useRef } from 'react';
import { cn } from '../cn.ts';
import { DialogAround } from '../unsaved.ts';

interface HeldFieldsProps {
  isHeld: boolean;
  className?: string;
  children: ReactNode;
}

/**
 * The fields of a form that goes when it is saved, as that of a new record. What is typed meanwhile would go with it, so
 * they take nothing. Where the save fails, whoever was writing there goes on.
 */
export function HeldFields({ isHeld, className, children }: HeldFieldsProps) {
  const box = useRef<HTMLDivElement>(null);
  const writer = useRef<HTMLElement>(null);
  const dialog = useContext(DialogAround);
  useLayoutEffect(() => {
    const { activeElement: focused } = document;
    if (isHeld) writer.current = box.current?.contains(focused) ? (focused as HTMLElement) : null;
    const panel = writer.current?.closest<HTMLElement>('[role=dialog]');
    // The browser would take the focus away a moment later, and what waits for a free one, such as a new row, would have it.
    if (isHeld) panel?.focus({ preventScroll: true });
    // A question that was asked meanwhile has left it at the × of the dialog.
    else if (
      dialog?.isOpen !== false &&
      (focused?.contains(writer.current) || (panel?.contains(focused) && !focused?.closest('form')))
    )
      writer.current?.focus();
  }, [isHeld]);
  return (
    <div ref={box} inert={isHeld} className={cn('transition-opacity delay-150 inert:opacity-50', className)}>
      {children}
    </div>
  );
}
