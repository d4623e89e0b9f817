import { type ReactNode, use } from 'react';
import { Button } from '../ui/Button.tsx';
import { LoadingIndicator } from '../ui/LoadingIndicator.tsx';
import { WarningMessage } from '../ui/WarningMessage.tsx';
import { LayoutModelContext, TabNodeContext } from './TabNodeContext.ts';

/** `children`: a way on */
export const PanelNotice = ({ text, children }: { text: string; children?: ReactNode }) => (
  <div className="flex h-full flex-col items-center justify-center gap-2 p-4">
    <WarningMessage level="neutral" text={text} classNames="mx-0" />
    {children}
  </div>
);

/** For a panel that shows nothing before it is set up: nobody has to know of the menu of its tab. */
export function TabSettingsButton() {
  const { node } = use(TabNodeContext);
  const { openSettings } = use(LayoutModelContext);
  return node && openSettings && <Button onClick={() => openSettings(node)}>Settings</Button>;
}

export const PanelLoading = ({ text }: { text?: string }) => (
  // What comes at once needs no such word, which would only flicker.
  <div className="flex h-full items-center justify-center p-4 transition-opacity delay-150 starting:opacity-0">
    <LoadingIndicator text={text} />
  </div>
);

/** `componentKey`: the kind of a tab that no longer exists. */
export const UnconfiguredTabNotice = ({ componentKey }: { componentKey?: string }) => (
  <PanelNotice
    text={
      componentKey
        ? 'This component was deprecated. Please reconfigure!'
        : 'This tab is not configured yet. Please use the context menu on the tab title to configure.'
    }
  >
    <TabSettingsButton />
  </PanelNotice>
);

export const UnsupportedComponentNotice = () => (
  <PanelNotice text="An unsupported component string was found in the configuration" />
);

export const NoSettingsConfig = () => <p>No additional config required</p>;
export const JsonOnlyConfigNotice = () => <p>This is only configurable via json at the moment.</p>;
