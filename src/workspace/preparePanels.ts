import type { IJsonModel } from 'flexlayout-react';
import { isValidElement } from 'react';
import type { LazyComponent } from '../ui/lazily.tsx';
import { panelKindSchema } from './panel-kinds.ts';
import { panelRegistry } from './panelRegistry.tsx';

type Node = {
  type?: string;
  selected?: number;
  component?: string;
  config?: { model?: IJsonModel };
  children?: Node[];
};

/** What is in sight when a layout opens, also in the layouts within it. */
function shownKinds({ type, selected, component, config, children = [] }: Node): string[] {
  if (component) return [component, ...(config?.model ? kindsIn(config.model) : [])];
  const shown = type === 'border' || type === 'tabset' ? children.slice(selected ?? 0).slice(0, 1) : children;
  return shown.flatMap(shownKinds);
}
const kindsIn = ({ borders, layout }: IJsonModel) =>
  [...(borders ?? []).filter(({ selected = -1 }) => selected >= 0), layout].flatMap((node) => shownKinds(node as Node));

/**
 * Loads the code of the panels that a layout shows, all at once. Else each would wait until what it stands in is drawn.
 * Whatever goes wrong here shows when the panel is drawn.
 */
export async function preparePanels(model: IJsonModel) {
  try {
    for (const kind of new Set(kindsIn(model))) {
      const { data } = panelKindSchema.safeParse(kind);
      const panel = data && panelRegistry[data].panel;
      if (isValidElement(panel)) (panel.type as Partial<LazyComponent>).prepare?.().catch(() => {});
    }
  } catch {}
}
