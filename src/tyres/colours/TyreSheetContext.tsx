import { createContext, type ReactNode, use, useMemo } from 'react';
import { useGetPersonTyreColorsQuery } from '../../api/generated/operations/GetPersonTyreColors.ts';
import { useGetPersonViewConfigQuery } from '../../api/generated/operations/GetPersonViewConfig.ts';
import { retryLost } from '../../api/retryLost.ts';
import { useAuth } from '../../frame/AuthContext.tsx';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { type TyreViewConfig, tyreViewConfig } from './view-config.ts';

interface TyreSheetState {
  /** The same object until a colour or a switch changes. */
  viewConfig: TyreViewConfig;
  isLoading: boolean;
  /** Older servers know no colours, only whether mileages are coloured. */
  colorSettingsAvailable: boolean;
}

const TyreSheetContext = createContext<TyreSheetState>({
  viewConfig: tyreViewConfig(),
  isLoading: false,
  colorSettingsAvailable: false,
});

export const useTyreSheetContext = () => use(TyreSheetContext);

/** Around every screen that shows tyres: how the signed-in person wants them coloured. */
export function TyreSheetContextProvider({ children }: { children: ReactNode }) {
  const { isLoggedIn } = useAuth();
  const id = getUserID();
  const enabled = !!id && isLoggedIn;
  const { data: person, isLoading } = useGetPersonViewConfigQuery({ id: id ?? '' }, { enabled });
  const { data: colours } = useGetPersonTyreColorsQuery({ id: id ?? '' }, { enabled, retry: retryLost });

  const viewConfig = useMemo(
    () => tyreViewConfig(person?.person?.viewConfig, colours?.person?.viewConfig),
    [person, colours],
  );
  const state = useMemo(
    () => ({ viewConfig, isLoading, colorSettingsAvailable: !!colours }),
    [viewConfig, isLoading, colours],
  );
  return <TyreSheetContext value={state}>{children}</TyreSheetContext>;
}
