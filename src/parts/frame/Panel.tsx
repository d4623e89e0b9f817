import type { ReactNode } from 'react';
import { cn } from '../../ui/cn.ts';
import { HeaderCard } from '../../ui/HeaderCard.tsx';

interface PanelProps {
  title: string;
  /** Behind the title. */
  header?: ReactNode;
  className?: string;
  children?: ReactNode;
}

/** A framed part of the page of a part or an assembly. */
export const Panel = ({ title, header, className, children }: PanelProps) => (
  <HeaderCard className={cn('min-w-0 gap-2', className)}>
    <header className="flex min-h-7 flex-wrap items-center gap-2">
      <h2 className="mr-auto text-md font-semibold text-strong">{title}</h2>
      {header}
    </header>
    {children}
  </HeaderCard>
);
