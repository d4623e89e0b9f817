import type { ReactNode } from 'react';
import { BackButton } from './BackButton.tsx';
import { cn } from './cn.ts';

type PageTitleHeaderProps = { title: ReactNode; testid?: string; backButton?: boolean; className?: string };

export const PageTitleHeader = ({ title, testid, backButton, className }: PageTitleHeaderProps) => (
  <header className={cn('flex min-h-8 items-center gap-2', className)}>
    {backButton && <BackButton />}
    <h1 data-testid={testid} className="min-w-0 text-xl font-semibold text-strong">
      {title}
    </h1>
  </header>
);
