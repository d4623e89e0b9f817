import type { ReactNode } from 'react';

type Props = {
  title: string;
  /** At the right end of the heading */
  actions?: ReactNode;
  children: ReactNode;
};

/** One of the boxes of the simulation control. */
export const ControlBox = ({ title, actions, children }: Props) => (
  <section aria-label={title} className="rounded-sm border border-line-soft bg-surface">
    <header className="flex h-6 items-center bg-strip pr-0.5 pl-2">
      <h2 className="flex-1 text-xs font-semibold text-strong">{title}</h2>
      {actions}
    </header>
    <div className="p-1">{children}</div>
  </section>
);
