import { useEffect, useRef } from 'react';
import { useKeptLook, useLook } from '../blocks/KeptLook.tsx';

/** px of a row, and of its lower edge that may be out of sight. */
const ROW = 24;
const EDGE = 4;

/** Below the laps is the row in which the next one is typed. */
const isLap = ({ ariaLabel }: HTMLTableRowElement) => ariaLabel !== 'New lap';

/** How many laps there are below those in sight, under a table that scrolls by itself. */
export function LapsBelow() {
  const line = useRef<HTMLParagraphElement>(null);
  // Where the run before has had this line, the sheet below it doesn't move when it comes.
  const [count, setCount] = useKeptLook<number | undefined>('below', undefined);
  const look = useLook<{ left: number; top: number }>('place');
  useEffect(() => {
    const frame = line.current?.previousElementSibling;
    const table = frame?.querySelector('table');
    if (!frame || !table || !window.ResizeObserver) return;
    const update = () => {
      const { scrollHeight, clientHeight, scrollTop } = frame;
      const below = Math.ceil((scrollHeight - clientHeight - scrollTop - EDGE) / ROW);
      const laps = [...table.tBodies[0].rows].filter((row, place, { length }) => place >= length - below && isLap(row));
      setCount(scrollHeight > clientHeight ? laps.length : undefined);
    };
    let isPlaced = false;
    const observer = new ResizeObserver(() => {
      // By now the table has its height.
      if (!isPlaced && look.before) frame.scrollTo(look.before);
      isPlaced = true;
      update();
    });
    for (const element of [frame, table]) observer.observe(element);
    const scroll = () => {
      look.keep({ left: frame.scrollLeft, top: frame.scrollTop });
      update();
    };
    frame.addEventListener('scroll', scroll, { passive: true });
    return () => {
      observer.disconnect();
      frame.removeEventListener('scroll', scroll);
    };
  }, []);
  return (
    // At the end of the table it keeps its place.
    <p ref={line} hidden={count === undefined} className="h-5 px-2 text-xs leading-5 text-muted print:hidden">
      {!!count && `${count} more ${count === 1 ? 'lap' : 'laps'} below`}
    </p>
  );
}
