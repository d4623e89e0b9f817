/*
 * Holds whether a titled section is open, and mounts its children only while it is.
 */
import { type ReactNode, useRef, useState } from 'react';
import { FoldButton } from './FoldButton.tsx';
import { isUnfinished } from './isUnfinished.ts';

/** A part of a page that few people need, closed at first. */
export function Folded({ title, children }: { title: string; children: ReactNode }) {
  const [isOpen, setOpen] = useState(false);
  const section = useRef<HTMLElement>(null);
  // A close arrives as false, and `isUnfinished` may turn it back into true. Closing unmounts the
  // children, so what they hold in state is gone.
  return (
    <section ref={section} className="min-w-0">
      <h2 className="text-xs font-semibold text-strong">
        <FoldButton isOpen={isOpen} setOpen={(open) => setOpen(open || isUnfinished(section.current))}>
          {title}
        </FoldButton>
      </h2>
      {isOpen && children}
    </section>
  );
}
