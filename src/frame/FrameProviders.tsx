/*
 * Puts its children inside the selection and theme contexts; the time preferences hook runs above
 * both and can't read from these two.
 */
import type { ReactNode } from 'react';
import { ThemeContextProvider } from './base/theme.tsx';
import { SelectionContextProvider } from './SelectionContext.tsx';
import { useSyncTimePreferences } from './useSyncTimePreferences.ts';

export function FrameProviders({ children }: { children: ReactNode }) {
  useSyncTimePreferences();
  return (
    <SelectionContextProvider>
      <ThemeContextProvider>{children}</ThemeContextProvider>
    </SelectionContextProvider>
  );
}
