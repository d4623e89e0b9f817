import { type Action, Actions, type Model, type TabNode } from 'flexlayout-react';

/** What the docking library calls the parts of a tab */
const buttonOf = (id: string) => document.getElementById(`flexlayout-tabbutton-${id}`);
const panelOf = (id: string) => document.getElementById(`flexlayout-tab-${id}`);

/** Where the focus went with what had it, the tab that is shown in its place takes it. */
export function keepFocus(model: Model) {
  setTimeout(() => {
    const shown = (model.getActiveTabset() ?? model.getFirstTabSet())?.getSelectedNode();
    if (document.activeElement === document.body && shown) buttonOf(shown.getId())?.focus();
  });
}

/**
 * Whoever opens a tab at the border by keyboard goes on in it: the way by the Tab key leads round all other tabs. F6
 * leads back.
 */
export function followFocus(model: Model, { type, data }: Action) {
  if (type === Actions.DELETE_TAB) keepFocus(model);
  if (type !== Actions.SELECT_TAB) return;
  const tab = model.getNodeById(data.tabNode) as TabNode | undefined;
  if (tab?.getParent()?.getType() !== 'border' || !tab.isVisible()) return;
  if (!buttonOf(data.tabNode)?.matches(':focus-visible')) return;
  requestAnimationFrame(() => {
    const field = 'a[href], button:enabled, input:enabled, [tabindex]:not([tabindex="-1"])';
    panelOf(data.tabNode)?.querySelector<HTMLElement>(field)?.focus();
  });
}
