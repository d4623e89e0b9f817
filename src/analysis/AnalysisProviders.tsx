/*
 * Nests the layout, custom filter, lap type and axis contexts around a workspace. All four get the
 * same `intendedFor`, so they can't end up serving different workspaces.
 */
import type { ReactNode } from 'react';
import type { EnumFlexLayoutConfigIntendedFor } from '../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { FlexLayoutContextProvider } from '../workspace/FlexLayoutContextProvider.tsx';
import { CustomFilterContextProvider } from './plots/CustomFilterContext.tsx';
import { GlobalAxisContextProvider } from './plots/GlobalAxisContext.tsx';
import { LapTypeFilterContextProvider } from './plots/LapTypeFilterContext.tsx';

/**
 * `children` land in the innermost provider and can therefore read all four contexts. A provider
 * can itself read only those outside it, which matters when changing their order.
 */
type AnalysisProvidersProps = { intendedFor: EnumFlexLayoutConfigIntendedFor; children: ReactNode };

/** A workspace with all that its plots read besides their data. */
export const AnalysisProviders = ({ intendedFor, children }: AnalysisProvidersProps) => (
  <FlexLayoutContextProvider intendedFor={intendedFor}>
    <CustomFilterContextProvider intendedFor={intendedFor}>
      <LapTypeFilterContextProvider intendedFor={intendedFor}>
        <GlobalAxisContextProvider intendedFor={intendedFor}>{children}</GlobalAxisContextProvider>
      </LapTypeFilterContextProvider>
    </CustomFilterContextProvider>
  </FlexLayoutContextProvider>
);
