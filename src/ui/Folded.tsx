import { type ReactNode, useState } from 'react';
import { FoldButton } from './FoldButton.tsx';

/** A part of a page that few people need, closed at first. */
export function Folded({ title, children }: { title: string; children: ReactNode }) {
  const [isOpen, setOpen] = useState(false);
  return (
    <section className="min-w-0">
      <h2 className="text-xs font-semibold text-strong">
        <FoldButton isOpen={isOpen} setOpen={setOpen}>
          {title}
        </FoldButton>
      </h2>
      {isOpen && children}
    </section>
  );
}
