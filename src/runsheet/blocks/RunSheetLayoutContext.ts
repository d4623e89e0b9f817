import { createContext } from 'react';
import { create } from 'zustand';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import type { RunSheetStyle } from './run-sheet-style.ts';

/** The run sheet style being shown; `undefined` where blocks stand on their own. */
export const RunSheetLayoutContext = createContext<{ data?: RunSheetStyle | null } | undefined>(undefined);

/** Do the blocks offer their settings? One switch for all run sheets on the screen. */
export const useBlockSettingsEditMode = create<{ isEditing: boolean; toggleEditing: () => void }>((set) => ({
  isEditing: false,
  toggleEditing: () => set(({ isEditing }) => ({ isEditing: !isEditing })),
}));

export const canEditRunSheetLayouts = () => hasRequiredRoles(['ADMIN', 'CHIEF_ENGINEER']);
