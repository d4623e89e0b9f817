import type { ReactNode } from 'react';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useChassisSpecContext } from './ChassisSpecContext.ts';

const unsavedText =
  'You are currently creating a new chassis spec. Please save it before you can add custom specifications!';

/** Around what is stored at once: before the specification is saved itself, there is nothing to store it in. */
export function SavedSpecOnly({ children }: { children: ReactNode }) {
  const { id } = useChassisSpecContext();
  return id === 'create' ? <WarningMessage text={unsavedText} classNames="mt-4" /> : children;
}
