import type { IJsonModel } from 'flexlayout-react';
import { configWithGlobalOrLocalXAxis, type GlobalXAxis } from '../../analysis/plots/configWithGlobalOrLocalXAxis.ts';

// biome-ignore lint/suspicious/noExplicitAny: what a tab keeps belongs to its panel
type Node = { type?: string; component?: string; config?: any; children?: readonly Node[] };

/** The same layout with other settings in its tabs, those of the layouts within it among them. */
function mapConfigs<Tree extends Node>(node: Tree, change: (tab: Node) => unknown): Tree {
  if (node.component === 'subLayout') {
    const { config } = node;
    const layout = config?.model?.layout;
    return layout ? { ...node, config: { ...config, model: mapTabs(config.model, change) } } : node;
  }
  if (node.component) {
    const config = change(node);
    return config === node.config ? node : { ...node, config };
  }
  return node.children ? { ...node, children: node.children.map((child) => mapConfigs(child, change)) } : node;
}

const mapTabs = (model: IJsonModel, change: (tab: Node) => unknown): IJsonModel => ({
  ...model,
  borders: model.borders?.map((border) => mapConfigs(border as Node, change)) as IJsonModel['borders'],
  layout: mapConfigs(model.layout as Node, change) as IJsonModel['layout'],
});

/** Whether a plot draws against the axis of its page, which a report doesn't have. */
export function hasGlobalAxis(model: IJsonModel): boolean {
  let isFound = false;
  mapTabs(model, ({ component, config }) => {
    isFound ||= component === 'newPlot' && config?.xChannel?.name === 'global';
    return config;
  });
  return isFound;
}

export const withLocalAxes = (model: IJsonModel, globalXAxis: GlobalXAxis): IJsonModel =>
  mapTabs(model, ({ config }) => configWithGlobalOrLocalXAxis({ config, globalXAxis }));
