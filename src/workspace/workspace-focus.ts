import { type Action, Actions, type Model, type TabNode } from 'flexlayout-react';
import type { KeyboardEvent } from 'react';

/** What the docking library calls the parts of a tab */
const buttonOf = (id: string) => document.getElementById(`flexlayout-tabbutton-${id}`);
const panelOf = (id: string) => document.getElementById(`flexlayout-tab-${id}`);

/** What has the focus within a tab may go with the tab's next settings. */
export const focusPanel = (node: TabNode) => panelOf(node.getId())?.focus();

/** Where the focus went with what had it, the tab that is shown in its place takes it. */
export function focusShownTab(model: Model) {
  setTimeout(() => {
    const shown = (model.getActiveTabset() ?? model.getFirstTabSet())?.getSelectedNode();
    if (document.activeElement === document.body && shown) buttonOf(shown.getId())?.focus();
  });
}

/** F6 leads from what a tab shows back to the tab. */
export function leavePanel(event: KeyboardEvent<HTMLElement>) {
  if (event.key !== 'F6' || event.defaultPrevented) return;
  const panel = (event.target as Element).closest('[role=tabpanel][id^="flexlayout-tab-"]');
  if (!panel) return;
  buttonOf(panel.id.replace('flexlayout-tab-', ''))?.focus();
  event.preventDefault();
}

/**
 * Whoever opens a tab at the border by keyboard goes on in it: the way by the Tab key leads round all other
 * tabs.
 */
export function followFocus(model: Model, { type, data }: Action) {
  if (type === Actions.DELETE_TAB) focusShownTab(model);
  if (type !== Actions.SELECT_TAB) return;
  const tab = model.getNodeById(data.tabNode) as TabNode | undefined;
  if (tab?.getParent()?.getType() !== 'border' || !tab.isSelected()) return;
  if (!buttonOf(data.tabNode)?.matches(':focus-visible')) return;
  // As soon as it can be seen; its content may still be loading.
  setTimeout(() => panelOf(data.tabNode)?.focus(), 50);
}
