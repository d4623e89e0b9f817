import { type KeyboardEvent, type ReactNode, useEffect, useRef } from 'react';
import { cn } from '../../../ui/cn.ts';
import { formFields } from '../../../ui/fieldLook.tsx';

interface ChosenPartProps {
  /** The Enter key, where no field has use for it. */
  goOn: () => void;
  /** The same with the Control key. */
  addItem?: () => void;
  /** The Escape key, while there is something to take back. */
  takeBack?: () => void;
  children: ReactNode;
}

/**
 * The fields of the part of a block that is chosen, a new one for each. The cursor stands in the one marked `data-start`;
 * without it the panel itself hears the keys.
 */
export function ChosenPart({ goOn, addItem, takeBack, children }: ChosenPartProps) {
  const panel = useRef<HTMLElement>(null);
  useEffect(() => {
    const field = panel.current?.querySelector<HTMLInputElement>('[data-start] input');
    field?.select();
    (field ?? panel.current)?.focus({ preventScroll: true });
  }, []);

  const pressKey = (event: KeyboardEvent) => {
    if (event.key === 'Escape' && takeBack) {
      // Not meant for the dialog.
      event.stopPropagation();
      return takeBack();
    }
    const isField = event.target === panel.current || event.target instanceof HTMLInputElement;
    if (event.key !== 'Enter' || event.defaultPrevented || !isField) return;
    event.preventDefault();
    if (event.ctrlKey && addItem) addItem();
    else goOn();
  };
  return (
    <section
      ref={panel}
      aria-label="Chosen part"
      tabIndex={-1}
      onKeyDown={pressKey}
      className={cn(
        formFields,
        'flex shrink-0 flex-col gap-3 overflow-y-auto border-line-soft bg-surface p-4 outline-none max-lg:h-1/2 max-lg:border-t lg:w-96 lg:border-l',
      )}
    >
      {children}
    </section>
  );
}
