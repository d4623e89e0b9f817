// How a panel reaches its tab:
//   useTabConfig(schema)  its settings, and again at each change of them
//   useTabIsShown()       whether anybody sees it: a hidden plot needn't draw
//   TabNodeContext        the tab itself, for its name and id
import type { Model, TabNode } from 'flexlayout-react';
import { type ComponentType, createContext, use, useMemo } from 'react';
import type { z } from 'zod';
import { logger } from '../frame/base/log.ts';

/** The value is a new one whenever kind or settings of the tab change. */
export const TabNodeContext = createContext<{ node?: TabNode }>({});

/** Whether the tab is shown, and every tab around it. */
export const TabIsShownContext = createContext(true);
export const useTabIsShown = () => use(TabIsShownContext);

export type LayoutViewProps = {
  model: Model;
  /** Hears of every change that is worth keeping. */
  onModelChange: (model: Model) => void;
};

type LayoutAround = Partial<LayoutViewProps> & {
  /** Draws it, and would draw a layout within one of its tabs, too. */
  View?: ComponentType<LayoutViewProps>;
  /** Asks what a tab shows, as its context menu does. */
  openSettings?: (node: TabNode) => void;
};

/** The layout that a panel stands in. Whoever changes its model needs to tell nobody: the workspace listens to it. */
export const LayoutModelContext = createContext<LayoutAround>({});

/** The settings of the panel's tab; nothing where it has none, or none that the schema accepts. */
export function useTabConfig<Schema extends z.ZodType>(schema: Schema): z.output<Schema> | undefined {
  const config = use(TabNodeContext).node?.getConfig();
  return useMemo(() => {
    if (config === undefined || config === null) return undefined;
    const { data, error } = schema.safeParse(config);
    if (error) logger.error('config parse error', error);
    return data;
  }, [schema, config]);
}
