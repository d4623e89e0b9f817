/*
 * Shares the default x axis with the components below the provider, and keeps the choice per
 * intention through useKeptChoice. Outside a provider, readers get time of day and a setter that
 * does nothing.
 */
import { createContext, type ReactNode, use, useMemo } from 'react';
import type { EnumFlexLayoutConfigIntendedFor } from '../../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import type { GlobalXAxis } from './configWithGlobalOrLocalXAxis.ts';
import { useKeptChoice } from './useKeptChoice.ts';

const timeOfDay: GlobalXAxis = { name: 'tDay', gain: 1, offset: 0, type: 'TIME' };

type GlobalAxis = { globalXAxis: GlobalXAxis; setGlobalXAxis: (axis: GlobalXAxis) => void };

export const GlobalAxisContext = createContext<GlobalAxis>({ globalXAxis: timeOfDay, setGlobalXAxis() {} });

export const useGlobalAxisContext = () => use(GlobalAxisContext);

/**
 * Stored fields win over the defaults: { name: 'tLapMax', type: 'DATA' } comes back with gain 1
 * and offset 0 added. Without a name the stored value is dropped.
 */
const restore = (stored: unknown) => {
  const axis = stored as Partial<GlobalXAxis> | undefined;
  return axis?.name ? { ...timeOfDay, ...axis } : undefined;
};

type Props = { intendedFor: EnumFlexLayoutConfigIntendedFor; children: ReactNode };

export function GlobalAxisContextProvider({ intendedFor, children }: Props) {
  const { value: globalXAxis, choose: setGlobalXAxis } = useKeptChoice(intendedFor, 'globalXAxis', timeOfDay, restore);
  // A stable object spares the readers a render when just the provider renders.
  const axis = useMemo(() => ({ globalXAxis, setGlobalXAxis }), [globalXAxis, setGlobalXAxis]);
  return <GlobalAxisContext value={axis}>{children}</GlobalAxisContext>;
}
