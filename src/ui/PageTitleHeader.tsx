import type { ReactNode } from 'react';
import { BackButton } from './BackButton.tsx';
import { cn } from './cn.ts';

type PageTitleHeaderProps = { title: ReactNode; testid?: string; backButton?: boolean; className?: string };

export const PageTitleHeader = ({ title, testid, backButton, className }: PageTitleHeaderProps) => (
  <header className={cn('flex min-h-8 items-center gap-2', className)}>
    {backButton && <BackButton />}
    <h1
      data-testid={testid}
      // People write whole sentences into a title, and the record below it is what one came for.
      title={typeof title === 'string' && title.length > 60 ? title : undefined}
      className={cn(
        'min-w-0 text-xl font-semibold wrap-anywhere text-strong',
        typeof title === 'string' && 'line-clamp-2',
      )}
    >
      {title}
    </h1>
  </header>
);
