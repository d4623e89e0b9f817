import type { ReactNode } from 'react';
import { SavedSpecOnly } from './SavedSpecOnly.tsx';

/** A tab of the editor that is one list, whose rows are stored at once. */
export const ListTab = ({ children }: { children: ReactNode }) => (
  <SavedSpecOnly>
    <div className="h-[60vh] min-h-64 pl-3">{children}</div>
  </SavedSpecOnly>
);
