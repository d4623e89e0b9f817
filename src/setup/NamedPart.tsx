import type { ReactNode } from 'react';

type NamedPartProps = { name: string; count?: number; children: ReactNode };

/** A part of what is said about a setup, with its name before it, as in the boxes around. */
export const NamedPart = ({ name, count, children }: NamedPartProps) => (
  <section className="flex min-w-0 gap-2">
    <h2 className="w-16 shrink-0 text-xs leading-5 font-semibold text-strong">
      {name}
      {!!count && <span className="block w-fit rounded-sm bg-changed px-1 text-black tabular-nums">{count}</span>}
    </h2>
    <div className="min-w-0 flex-1">{children}</div>
  </section>
);
