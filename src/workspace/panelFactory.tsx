/*
 * Draws the panel that belongs to a tab's kind and keeps it up to date. `TabContent` listens to
 * the layout model, reads kind and config from the node, and hands the node down through a
 * context. An error boundary around each panel keeps a failure within its tab.
 */
import type { TabNode } from 'flexlayout-react';
import { type ReactNode, use, useCallback, useMemo, useSyncExternalStore } from 'react';
import { Button } from '../ui/Button.tsx';
import { ErrorBoundary } from '../ui/ErrorBoundary.tsx';
import { WarningMessage } from '../ui/WarningMessage.tsx';
import { panelKindSchema } from './panel-kinds.ts';
import { UnconfiguredTabNotice } from './panel-notices.tsx';
import { panelRegistry } from './panelRegistry.tsx';
import { TabIsShownContext, TabNodeContext } from './TabNodeContext.ts';

/** What a tab shows. A tab without a kind is empty. */
export const panelFactory = (node?: TabNode): ReactNode => (node?.getComponent() ? <TabContent node={node} /> : null);

/** The docking library draws a tab once. This follows what the person makes of it later. */
function TabContent({ node }: { node: TabNode }) {
  const model = node.getModel();
  // React subscribes anew whenever this function is another one, so it is kept for as long as the
  // model is the same.
  const subscribe = useCallback(
    (listener: () => void) => {
      model.addChangeListener(listener);
      return () => model.removeChangeListener(listener);
    },
    [model],
  );
  const kind = useSyncExternalStore(subscribe, () => node.getComponent());
  // Compared by reference: a config altered in place would go unnoticed.
  const config = useSyncExternalStore(subscribe, () => node.getConfig());
  // The node stays the same object when its settings change. `kind` and `config` are dependencies
  // so that a new context object arises, which redraws its readers and resets the error boundary.
  const context = useMemo(() => ({ node }), [node, kind, config]);
  // `safeParse` doesn't throw: an unknown kind leaves `data` undefined and leads to the notice.
  const { data } = panelKindSchema.safeParse(kind);
  return (
    <TabNodeContext value={context}>
      <TabIsShownContext value={useIsShown(node)}>
        <ErrorBoundary resetKey={context} fallback={(_, retry) => <PanelFailed name={node.getName()} retry={retry} />}>
          {data ? panelRegistry[data].panel : <UnconfiguredTabNotice componentKey={kind} />}
        </ErrorBoundary>
      </TabIsShownContext>
    </TabNodeContext>
  );
}

function useIsShown(node: TabNode) {
  const subscribe = useCallback(
    (listener: () => void) => {
      // A node holds one listener per event name, so a second one for 'visibility' would replace
      // this one.
      node.setEventListener('visibility', listener);
      return () => node.removeEventListener('visibility');
    },
    [node],
  );
  const isShown = useSyncExternalStore(subscribe, () => node.isVisible());
  // Reads the context from outside this tab. In a nested layout, a tab in front within a hidden
  // outer tab thus counts as hidden.
  return use(TabIsShownContext) && isShown;
}

const PanelFailed = ({ name, retry }: { name: string; retry: () => void }) => (
  <div className="flex h-full flex-col items-center justify-center gap-2 p-4">
    <WarningMessage text={`"${name.trim()}" has failed.`} classNames="mx-0" />
    <Button onClick={retry}>Try again</Button>
  </div>
);
