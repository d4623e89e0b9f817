import { useIsFetching } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { DataState } from '../../ui/DataState.tsx';
import { Info } from '../../ui/icons.ts';
import { useIsLate } from '../../ui/useIsLate.ts';
import { isMissingChoice, useHasSelectionFailed } from './useHasSelectionFailed.ts';

/** What is to be chosen or made first. Nobody knows before the lists are here, and each may be followed by the next. */
export function SelectionHint({ children }: { children: ReactNode }) {
  const isKnown = useIsLate(useIsFetching({ predicate: isMissingChoice }) === 0);
  const hasFailed = useHasSelectionFailed();
  if (hasFailed || !isKnown) return <DataState data={undefined} isError={hasFailed} loading="Loading" />;
  return (
    <p className="flex items-center justify-center gap-2 p-6 text-muted">
      <Info size={16} aria-hidden />
      {children}
    </p>
  );
}
