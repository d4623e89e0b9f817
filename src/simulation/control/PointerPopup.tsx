/*
 * Keeps the place of a popup in window coordinates and shows the popup there. The place doubles as
 * the open state: undefined means closed. The hook's handlers set it, and the component takes it
 * as a prop.
 */
import { type MouseEvent, type ReactNode, useState } from 'react';
import { StyledPopup } from '../../ui/form/StyledPopup.tsx';
import { Portal } from '../../ui/Portal.tsx';

type Place = { x: number; y: number };

/** Something that floats beside the pointer after a right click, or under the button that opens it as well. */
export function usePointerPopup() {
  const [place, setPlace] = useState<Place>();
  return {
    place,
    close: () => setPlace(undefined),
    openAtPointer(event: MouseEvent) {
      event.preventDefault();
      // The menu key has no pointer.
      const { left, bottom } = event.currentTarget.getBoundingClientRect();
      // Both coordinates at 0 are taken for the keyboard, and the popup then goes to the element's
      // lower left corner.
      setPlace(event.clientX || event.clientY ? { x: event.clientX, y: event.clientY } : { x: left, y: bottom });
    },
    toggle({ currentTarget }: MouseEvent) {
      const { left, bottom } = currentTarget.getBoundingClientRect();
      setPlace(place ? undefined : { x: left, y: bottom });
    },
  };
}

type Props = { place: Place | undefined; title: string; close: () => void; children: ReactNode };

export function PointerPopup({ place, title, close, children }: Props) {
  // State and not a ref: mounting the span has to cause another render, in which the popup opens
  // with its anchor present.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  if (!place) return null;
  return (
    <>
      <Portal>
        <span ref={setAnchor} className="fixed" style={{ left: place.x, top: place.y }} />
      </Portal>
      <StyledPopup open={!!anchor} floatingPositionRef={anchor} title={title} onClose={close} className="w-64">
        <div className="flex flex-col items-start gap-2">{children}</div>
      </StyledPopup>
    </>
  );
}
