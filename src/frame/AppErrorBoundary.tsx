import type { ReactNode } from 'react';
import { useLocation } from 'react-router';
import { ErrorBoundary } from '../ui/ErrorBoundary.tsx';
import { WarningMessage } from '../ui/WarningMessage.tsx';

/** A screen that fails leaves the rest of the window alone, and only until the person goes elsewhere. */
export const AppErrorBoundary = ({ children }: { children: ReactNode }) => (
  <ErrorBoundary resetKey={useLocation().pathname} fallback={<WarningMessage isFullWidth />}>
    {children}
  </ErrorBoundary>
);
