import type { IRowNode } from 'ag-grid-community';

/**
 * Puts the rows of a group behind their group row again after the grid has sorted all of them, in their sorted order.
 * A detail row (full width) without its row goes; any other child keeps its place while its group row is filtered out.
 */
export function keepGroupsTogether(nodes: IRowNode[], isDetailRow: (node: IRowNode) => boolean = () => false) {
  const isChild = (node: IRowNode) => node.data?.parentGroupID != null;
  if (!nodes.some(isChild)) return;

  const groups = new Set(nodes.filter((node) => !isChild(node)).map((node) => node.data?._id));
  const children = new Map<string, IRowNode[]>();
  for (const node of nodes) {
    const parent = isChild(node) && node.data.parentGroupID;
    if (!parent || !groups.has(parent)) continue;
    const siblings = children.get(parent);
    if (siblings) siblings.push(node);
    else children.set(parent, [node]);
  }
  const sorted = nodes.flatMap((node) => {
    if (!isChild(node)) return [node, ...(children.get(node.data?._id) ?? [])];
    return groups.has(node.data.parentGroupID) || isDetailRow(node) ? [] : [node];
  });
  nodes.length = 0;
  for (const node of sorted) nodes.push(node);
}
