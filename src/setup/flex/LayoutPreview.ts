import { type ComponentType, createContext } from 'react';
import type { LayoutItem, LayoutTab } from './layout-field.ts';

/** Stands around a layout that shows no setup: while it is designed. */
export const LayoutPreview = createContext<
  | {
      /** In place of an item's control. */
      Field: ComponentType<{ item: LayoutItem }>;
      /** What a tab shows beside its groups; a block without tabs has one, too. */
      noteOf: (tab: LayoutTab | undefined) => string | undefined;
    }
  | undefined
>(undefined);
