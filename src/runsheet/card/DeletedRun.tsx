import { useEffect, useRef } from 'react';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

/** In place of a run that somebody has deleted. Whoever was typing in it goes on typing nowhere. */
export function DeletedRun({ text }: { text: string }) {
  const frame = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (document.activeElement === document.body) frame.current?.focus({ preventScroll: true });
  }, []);
  return (
    <div ref={frame} tabIndex={-1} className="py-4 outline-none">
      <WarningMessage text={text} />
    </div>
  );
}
