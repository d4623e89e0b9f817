/*
 * Builds the store behind one workspace and hands it to the panels through context. The first
 * layout is picked when the store is created, from this machine, the query cache or the example.
 * Later changes go through the store's setters, some of which also write to this machine. Their
 * keys begin with the page, which keeps the layouts and switches of different pages apart.
 */
import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { type ReactNode, useState } from 'react';
import { createStore } from 'zustand';
import type { EnumFlexLayoutConfigIntendedFor } from '../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { useGetFlexLayoutConfigForIntentionQuery } from '../api/generated/operations/GetFlexLayoutConfigForIntention.ts';
import type { GetFlexLayoutConfigForIntentionQuery } from '../api/generated/types.ts';
import { config_default } from '../frame/base/settings.ts';
import { readLocalStorage } from '../frame/base/storage.ts';
import { type FlexLayout, FlexLayoutContext, type LayoutConfig } from './FlexLayoutContext.ts';
import { getLayoutDefaultsForIntention, rememberSavedLayout } from './layout-defaults.ts';
import { preparePanels } from './preparePanels.ts';

type Intention = EnumFlexLayoutConfigIntendedFor;

/** The layout that the person left here, else the saved one that they used last, else the example. */
function restore(intendedFor: Intention, queries: QueryClient): LayoutConfig {
  const left: LayoutConfig | undefined = config_default.get(`${intendedFor}-layoutConfig`);
  if (left?.model) return left;
  const { selectedId, exampleConfig } = getLayoutDefaultsForIntention(intendedFor);
  // Only looks at what the query cache already holds and fetches nothing. If the list hasn't
  // arrived yet, `saved` is undefined and the example is shown.
  const saved = queries.getQueryData<GetFlexLayoutConfigForIntentionQuery>([
    'GetFlexLayoutConfigForIntention',
    { intendedFor },
  ]);
  // Without a `selectedId` the search is skipped, so a missing id can't match a missing `_id`.
  const chosen = selectedId && saved?.flexLayoutConfigs?.items?.find((config) => config?._id === selectedId);
  if (!chosen) return exampleConfig;
  rememberSavedLayout(intendedFor, chosen);
  return chosen as LayoutConfig;
}

function createLayout(intendedFor: Intention, queries: QueryClient) {
  /** A switch that this machine keeps. */
  const kept = (name: 'layoutIsLocked' | 'showSessionsInPlot') => (on: boolean) => {
    localStorage.setItem(`${intendedFor}-${name}`, JSON.stringify(on));
    // `store` is declared further down, which works because this runs only when a switch is
    // flipped, after the store exists.
    store.setState({ [name]: on });
  };
  const store = createStore<FlexLayout>((set) => ({
    intendedFor,
    layoutConfig: restore(intendedFor, queries),
    setLayoutConfig(layoutConfig) {
      // `showLayoutConfig` leaves this write out, so a layout shown that way isn't what `restore`
      // finds next time.
      config_default.set(`${intendedFor}-layoutConfig`, layoutConfig);
      set({ layoutConfig });
    },
    showLayoutConfig: (layoutConfig) => set({ layoutConfig }),
    currentLayoutIsUnsaved: false,
    setCurrentLayoutIsUnsaved: (currentLayoutIsUnsaved) => set({ currentLayoutIsUnsaved }),
    showDebugInformation: false,
    setShowDebugInformation: (showDebugInformation) => set({ showDebugInformation }),
    showSessionsInPlot: readLocalStorage(`${intendedFor}-showSessionsInPlot`, false),
    setShowSessionsInPlot: kept('showSessionsInPlot'),
    layoutIsLocked: readLocalStorage(`${intendedFor}-layoutIsLocked`, false),
    setLayoutIsLocked: kept('layoutIsLocked'),
  }));
  // Nobody waits for this, so the store is returned at once.
  void preparePanels(store.getState().layoutConfig.model);
  return store;
}

/** The layout of one workspace, and the switches that its panels read. */
export function FlexLayoutContextProvider({ intendedFor, children }: { intendedFor: Intention; children: ReactNode }) {
  const queries = useQueryClient();
  // The store is made at the first render and kept. Another `intendedFor` on the same mounted
  // provider would not replace it.
  const [layout] = useState(() => createLayout(intendedFor, queries));
  // The settings of the layout list them at once when somebody opens them.
  useGetFlexLayoutConfigForIntentionQuery({ intendedFor });
  return <FlexLayoutContext value={layout}>{children}</FlexLayoutContext>;
}
