import { createContext, type ReactNode, use, useMemo } from 'react';
import type { EnumFlexLayoutConfigIntendedFor } from '../../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { useKeptChoice } from './useKeptChoice.ts';

/** What plots draw against whose own x channel is called "global". */
export type GlobalXAxis = { name: string; gain: number; offset: number; type: 'TIME' | 'DATA'; tooltip?: string };

const timeOfDay: GlobalXAxis = { name: 'tDay', gain: 1, offset: 0, type: 'TIME' };

type GlobalAxis = { globalXAxis: GlobalXAxis; setGlobalXAxis: (axis: GlobalXAxis) => void };

export const GlobalAxisContext = createContext<GlobalAxis>({ globalXAxis: timeOfDay, setGlobalXAxis() {} });

export const useGlobalAxisContext = () => use(GlobalAxisContext);

const restore = (stored: unknown) => {
  const axis = stored as Partial<GlobalXAxis> | undefined;
  return axis?.name ? { ...timeOfDay, ...axis } : undefined;
};

type Props = { intendedFor: EnumFlexLayoutConfigIntendedFor; children: ReactNode };

export function GlobalAxisContextProvider({ intendedFor, children }: Props) {
  const { value: globalXAxis, choose: setGlobalXAxis } = useKeptChoice(intendedFor, 'globalXAxis', timeOfDay, restore);
  const axis = useMemo(() => ({ globalXAxis, setGlobalXAxis }), [globalXAxis, setGlobalXAxis]);
  return <GlobalAxisContext value={axis}>{children}</GlobalAxisContext>;
}
