import { type MouseEvent, useState } from 'react';

/** Where something floats that a button has opened, if it is open. The keyboard has no pointer, so the button counts. */
export function useFloating() {
  const [place, setPlace] = useState<{ x: number; y: number }>();
  return {
    place,
    toggle({ currentTarget }: MouseEvent<HTMLElement>) {
      const { left, bottom } = currentTarget.getBoundingClientRect();
      setPlace(place ? undefined : { x: left, y: bottom });
    },
    close: () => setPlace(undefined),
  };
}
