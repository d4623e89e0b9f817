import { createContext, useContext } from 'react';
import type { ChassisSpec } from './chassis-spec.ts';

interface ChassisSpecView {
  /** The path's id; "create" while the specification is new. */
  id: string;
  /** As it is stored; nothing for a new one. */
  data: ChassisSpec | null;
  /** A released version describes its car for good. */
  isReadOnly: boolean;
}

export const ChassisSpecContext = createContext<ChassisSpecView>({ id: '', data: null, isReadOnly: false });

/** The version that the page is about. */
export const useChassisSpecContext = () => useContext(ChassisSpecContext);
