/*
 * Lays out one titled block of the profile page in three columns, the heading in one and the
 * fields in two; `min-w-0` lets wide content such as a table shrink within its columns.
 */
import type { ReactNode } from 'react';

type ProfileSectionProps = { title: string; subtitle?: ReactNode; children: ReactNode };

export const ProfileSection = ({ title, subtitle, children }: ProfileSectionProps) => (
  <section className="grid grid-cols-3 gap-6 border border-line p-4">
    <header>
      <h2 className="text-lg font-semibold text-strong">{title}</h2>
      {subtitle && <p className="mt-1 text-muted">{subtitle}</p>}
    </header>
    <div className="col-span-2 flex min-w-0 flex-col gap-3">{children}</div>
  </section>
);
