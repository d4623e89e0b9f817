import './docking.css';
import {
  type Action,
  Actions,
  DockLocation,
  type ILayoutApi,
  type ITabSetRenderValues,
  Layout,
  type Model,
  type Node,
  type TabNode,
} from 'flexlayout-react';
import { type MouseEvent, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { IconButton } from '../ui/Button.tsx';
import { useOpening } from '../ui/dialog/useOpening.ts';
import { Plus } from '../ui/icons.ts';
import { lazily } from '../ui/lazily.tsx';
import { ContextMenu } from '../ui/Menu.tsx';
import { useFlexLayoutContext } from './FlexLayoutContext.ts';
import { panelFactory } from './panelFactory.tsx';
import { LayoutModelContext, type LayoutViewProps } from './TabNodeContext.ts';
import { focusPanel, focusShownTab, followFocus, leavePanel } from './workspace-focus.ts';

const TabConfigDialog = lazily(() => import('./TabConfigDialog.tsx'), 'TabConfigDialog', null);
const TabImportExportDialog = lazily(() => import('./TabImportExportDialog.tsx'), 'TabImportExportDialog', null);

type TabMenu = { node: TabNode; owner: HTMLElement; at?: { x: number; y: number } };
type TabDialog = { node: TabNode; Dialog: typeof TabConfigDialog; count: number };

/** Draws one layout, with what a person can do to its tabs. A layout within a tab has a view of its own. */
export function FlexLayoutView({ model, onModelChange }: LayoutViewProps) {
  const isLocked = useFlexLayoutContext((layout) => layout.layoutIsLocked);
  const [menu, setMenu] = useState<TabMenu>();
  const [dialog, setDialog] = useState<TabDialog>();
  const { isOpen: isDialogOpen, setOpen: setIsDialogOpen } = useOpening();
  const layout = useRef<ILayoutApi>(null);
  const first = useRef(model);
  useEffect(() => {
    if (model !== first.current) focusShownTab(model);
  }, [model]);

  const renderTabSet = useCallback(
    (set: Node, { buttons }: ITabSetRenderValues) => {
      if (isLocked || set.getType() !== 'tabset') return;
      const add = () =>
        model.doAction(Actions.addTab({ component: 'grid', name: 'Grid ' }, set.getId(), DockLocation.CENTER, -1));
      buttons.push(<IconButton key="add" icon={Plus} label="Add Tab" onClick={add} />);
    },
    [model, isLocked],
  );
  const openMenu = useCallback((node: Node, event: MouseEvent<HTMLElement>) => {
    if (node.getType() !== 'tab') return;
    event.preventDefault();
    setMenu({ node: node as TabNode, owner: event.currentTarget, at: { x: event.clientX, y: event.clientY } });
  }, []);

  const show = useCallback((Dialog: TabDialog['Dialog'], node?: TabNode) => {
    if (!node) return;
    // Each opening is a new dialog, with what the tab holds then.
    setDialog((last) => ({ node, Dialog, count: (last?.count ?? 0) + 1 }));
    setIsDialogOpen(true);
  }, []);
  const context = useMemo(() => {
    function openSettings(node: TabNode) {
      focusPanel(node);
      show(TabConfigDialog, node);
    }
    return { model, onModelChange, View: FlexLayoutView, openSettings };
  }, [model, onModelChange, show]);
  function follow(model: Model, action: Action) {
    if (action.isAdjusting()) return;
    // The library never asks again what to draw in a tab that had nothing to show.
    if (action.type === Actions.UPDATE_NODE_ATTRIBUTES && action.data.json.component) layout.current?.redraw();
    followFocus(model, action);
    onModelChange(model);
  }
  return (
    <LayoutModelContext value={context}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of the tabs inside */}
      <div className="absolute inset-0" data-locked={isLocked || undefined} onKeyDown={leavePanel}>
        <Layout
          ref={layout}
          model={model}
          factory={panelFactory}
          // Without this, every tab would be drawn anew with each change of the layout.
          invalidateTabContentOnParentRender={false}
          // Plots take longer than a frame to draw, so they get their size when the splitter is let go.
          realtimeResize={false}
          keyMap={isLocked ? locked : keys}
          onRenderTabSet={renderTabSet}
          onContextMenu={openMenu}
          onModelChange={follow}
        />
      </div>
      <ContextMenu
        at={menu?.at}
        owner={menu?.owner ?? null}
        onClose={() => setMenu((menu) => menu && { ...menu, at: undefined })}
        entries={[
          { title: 'Settings', onClick: () => show(TabConfigDialog, menu?.node) },
          { title: 'Import/Export Config', onClick: () => show(TabImportExportDialog, menu?.node) },
        ]}
      />
      {dialog && <dialog.Dialog key={dialog.count} node={dialog.node} open={isDialogOpen} setOpen={setIsDialogOpen} />}
    </LayoutModelContext>
  );
}

const keys = { focusTabToggle: 'F6' };
const locked = { ...keys, closeTab: undefined };
