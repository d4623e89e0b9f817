import type { IJsonModel } from 'flexlayout-react';
import { createContext, use } from 'react';
import { createStore, type StoreApi, useStore } from 'zustand';
import type { EnumFlexLayoutConfigIntendedFor } from '../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import type { EnumPersonRole } from '../api/generated/enumerations/EnumPersonRole.ts';
import { simulationExampleLayout } from './examples/simulationExampleLayout.ts';

/** A layout as the server keeps it; an example has the empty text as its `_id`. */
export type LayoutConfig = {
  _id?: string;
  name?: string | null;
  version?: string | null;
  model: IJsonModel;
  intendedFor?: EnumFlexLayoutConfigIntendedFor | null;
  isPublic?: boolean | null;
  authorID?: string | null;
  targetUserIDs?: (string | null)[] | null;
  targetRoles?: (EnumPersonRole | null)[] | null;
};

export type FlexLayout = {
  /** The page that the workspace stands in */
  intendedFor: EnumFlexLayoutConfigIntendedFor;
  layoutConfig: LayoutConfig;
  /** Shows a layout, and keeps it on this machine. */
  setLayoutConfig: (config: LayoutConfig) => void;
  /** Only shows it. */
  showLayoutConfig: (config: LayoutConfig) => void;
  currentLayoutIsUnsaved: boolean;
  setCurrentLayoutIsUnsaved: (isUnsaved: boolean) => void;
  showDebugInformation: boolean;
  setShowDebugInformation: (show: boolean) => void;
  /** Marks the sessions in plots over time. */
  showSessionsInPlot: boolean;
  setShowSessionsInPlot: (show: boolean) => void;
  /** Nobody adds or closes a tab by mistake. */
  layoutIsLocked: boolean;
  setLayoutIsLocked: (isLocked: boolean) => void;
};

const outside: FlexLayout = {
  intendedFor: 'KPI',
  layoutConfig: simulationExampleLayout,
  setLayoutConfig() {},
  showLayoutConfig() {},
  currentLayoutIsUnsaved: false,
  setCurrentLayoutIsUnsaved() {},
  showDebugInformation: false,
  setShowDebugInformation() {},
  showSessionsInPlot: false,
  setShowSessionsInPlot() {},
  layoutIsLocked: false,
  setLayoutIsLocked() {},
};

export const FlexLayoutContext = createContext<StoreApi<FlexLayout>>(createStore(() => outside));

/**
 * One value of the workspace: `useFlexLayoutContext((layout) => layout.intendedFor)`. Whoever reads the whole of it
 * redraws at every click on a tab.
 */
export function useFlexLayoutContext(): FlexLayout;
export function useFlexLayoutContext<Value>(select: (layout: FlexLayout) => Value): Value;
export function useFlexLayoutContext(select: (layout: FlexLayout) => unknown = (layout) => layout) {
  return useStore(use(FlexLayoutContext), select);
}

/** Gives an event the workspace of that moment, without following it. */
export const useLatestFlexLayout = () => use(FlexLayoutContext).getState;
