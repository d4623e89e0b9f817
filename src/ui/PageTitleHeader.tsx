import type { ReactNode } from 'react';
import { BackButton } from './BackButton.tsx';

type PageTitleHeaderProps = { title: ReactNode; testid?: string; backButton?: boolean };

export const PageTitleHeader = ({ title, testid, backButton }: PageTitleHeaderProps) => (
  <header className="flex min-h-8 items-center gap-2">
    {backButton && <BackButton />}
    <h1 data-testid={testid} className="min-w-0 text-xl font-semibold text-strong">
      {title}
    </h1>
  </header>
);
