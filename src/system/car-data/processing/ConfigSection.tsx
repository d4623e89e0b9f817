import type { ReactNode } from 'react';
import { Hint } from '../../forms/Hint.tsx';

type ConfigSectionProps = { title: string; hint?: string; children: ReactNode };

/** A framed part of the processing settings. */
export const ConfigSection = ({ title, hint, children }: ConfigSectionProps) => (
  <section className="flex min-w-0 flex-col gap-2 rounded-sm border border-line bg-surface p-3">
    <ConfigHeading hint={hint}>{title}</ConfigHeading>
    {children}
  </section>
);

/** The heading of a part, with what one should know about it. */
export const ConfigHeading = ({ hint, children }: { hint?: string; children: ReactNode }) => (
  <h3 className="flex items-center gap-1 font-semibold text-strong">
    {children}
    {hint && <Hint text={hint} />}
  </h3>
);

/** A frame within a section, around one of its lists. */
export const ConfigBox = ({ title, hint, children }: ConfigSectionProps) => (
  <div className="flex min-w-0 flex-col gap-1 rounded-sm border border-line-soft bg-page p-2">
    <ConfigHeading hint={hint}>{title}</ConfigHeading>
    {children}
  </div>
);
