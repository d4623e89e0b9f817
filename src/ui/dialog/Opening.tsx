import { createContext, type ReactNode } from 'react';

/** Whether the dialog around is open. A closed one fades out, and what it has begun may still come to an end. */
export const IsDialogOpen = createContext(true);

interface OpeningProps {
  count: number;
  isOpen: boolean;
  children: ReactNode;
}

/**
 * What is drawn anew at each opening. The key stays in here: dialogs that stand side by side may have been opened equally
 * often, and two neighbours with the same key would leave one of them on the screen for good.
 */
export const Opening = ({ count, isOpen, children }: OpeningProps) => (
  <IsDialogOpen key={count} value={isOpen}>
    {children}
  </IsDialogOpen>
);
