import type { IJsonModel } from 'flexlayout-react';
import { randomId } from '../domain/randomId.ts';

type Node = { id?: string; component?: string; config?: { model?: Partial<IJsonModel> } | null; children?: Node[] };

function renew(node: Node) {
  if ('id' in node) node.id = randomId();
  node.children?.forEach(renew);
  const inner = node.component === 'subLayout' && node.config?.model?.layout;
  if (inner) renew(inner as Node);
}

/** Gives the nodes of a layout, and of the layouts within it, new ids. Those at the borders keep theirs. */
export function renewLayoutNodeIds<Config extends { model: IJsonModel }>(config: Config): Config {
  renew(config.model.layout as Node);
  return config;
}
