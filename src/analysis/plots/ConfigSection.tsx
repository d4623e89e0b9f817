/*
 * Frames a group of settings under a heading; `title` is also the section's accessible name, by
 * which it can be found.
 */
import type { ReactNode } from 'react';

type Props = { title: string; testId?: string; children: ReactNode };

/** A titled part of a panel's settings. */
export const ConfigSection = ({ title, testId, children }: Props) => (
  <section data-testid={testId} aria-label={title} className="flex flex-col gap-2 pb-3">
    <h3 className="bg-strip px-2 py-0.5 text-center font-semibold text-strong">{title}</h3>
    {children}
  </section>
);
