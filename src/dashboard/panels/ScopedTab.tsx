import type { ReactNode } from 'react';
import { type SelectionScope, useScopedRun } from '../../analysis/dashboard-tab.ts';
import { useProtocolDashboardContext } from '../../analysis/data/contexts.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { PanelLoading, PanelNotice, TabSettingsButton } from '../../workspace/panel-notices.tsx';

interface ScopedTabProps {
  scope?: SelectionScope;
  layoutID?: string | null;
  texts: { layout: string; loading: string; noRun: (scope: SelectionScope) => string };
  /** Given the scope, once the tab is set up and there is a run to show. */
  children: (scope: SelectionScope) => ReactNode;
}

/** A tab that shows the run of a selection, or says why it can't. */
export function ScopedTab({ scope, layoutID, texts, children }: ScopedTabProps) {
  const { isCompared, runSheetID } = useScopedRun(scope ?? 'primary');
  const isLoading = useProtocolDashboardContext((data) => data.dataIsLoading);
  if (!scope || !layoutID)
    return (
      <PanelNotice
        text={`This tab is not configured yet. Please use the context menu on the tab title to configure scope and ${texts.layout} layout`}
      >
        <TabSettingsButton />
      </PanelNotice>
    );
  if (scope === 'secondary' && !isCompared)
    return <PanelNotice text="Secondary compare is off. Enable it to use this tab." />;
  if (runSheetID) return children(scope);
  if (!isLoading) return <Empty text={texts.noRun(scope)} />;
  return <PanelLoading text={`Loading ${texts.loading} for ${scope} selection`} />;
}
