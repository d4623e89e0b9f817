import { type RefObject, useLayoutEffect, useRef } from 'react';
import { useFocusInList } from '../useFocusInList.ts';

/** px */
const MIN_HEIGHT_OF_SCROLL_BAR = 60;

/** For the last entry, with the field for typing behind it. */
function makeRoom(frame: HTMLElement, scroller: HTMLElement) {
  const last = scroller.lastElementChild as HTMLElement | null;
  const padding = Number.parseFloat(getComputedStyle(scroller).paddingTop) || 0;
  const missing = (last?.offsetHeight ?? 0) + 2 * padding - scroller.clientHeight;
  if (missing > 0) frame.style.height = `${frame.offsetHeight + missing}px`;
}

/**
 * For a frame that shows what is chosen from the list under it. While the list is in use, the frame keeps its height, since
 * a list that moves has another row under the pointer by the next click. What it gives is for the element in the frame that
 * scrolls then: it shows its end when one more is chosen. The frame grows once if that has no room, as a long name in a
 * single line hasn't.
 */
export function useSteadyFrame(frame: RefObject<HTMLElement | null>, isInUse: boolean, chosen: number) {
  const scroller = useRef<HTMLDivElement>(null);
  const release = useRef(0);
  useLayoutEffect(() => {
    const element = frame.current;
    if (!isInUse || !element) return;
    cancelAnimationFrame(release.current);
    const pills = scroller.current;
    const height = element.offsetHeight;
    element.style.height = `${height}px`;
    // Beside one or two lines it would only be a pair of arrows.
    if (height < MIN_HEIGHT_OF_SCROLL_BAR) pills?.style.setProperty('scrollbar-width', 'none');
    // A press beside the list closes it: what is pressed stays where it is until it has got its click.
    const free = () => {
      if (document.documentElement.matches(':active')) {
        release.current = requestAnimationFrame(free);
        return;
      }
      element.style.height = '';
      pills?.style.removeProperty('scrollbar-width');
    };
    return free;
  }, [frame, isInUse]);

  const before = useRef(chosen);
  useLayoutEffect(() => {
    const { current } = scroller;
    if (isInUse && current && chosen > before.current) {
      if (frame.current) makeRoom(frame.current, current);
      current.scrollTop = current.scrollHeight;
      current.scrollLeft = current.scrollWidth;
    }
    before.current = chosen;
  }, [frame, isInUse, chosen]);
  return scroller;
}

/** The same for a frame with a `PillArea`. A pill that goes leaves its focus to the next one: spread `frame` on the frame. */
export function usePillFrame(isInUse: boolean, chosen: number) {
  const frame = useFocusInList<HTMLDivElement>('[data-pill]');
  return { frame, pillArea: useSteadyFrame(frame.ref, isInUse, chosen) };
}
