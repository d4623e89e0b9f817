import { LoadingIndicator } from '../ui/LoadingIndicator.tsx';
import { WarningMessage } from '../ui/WarningMessage.tsx';

export const PanelNotice = ({ text }: { text: string }) => (
  <div className="flex h-full items-center justify-center p-4">
    <WarningMessage level="neutral" text={text} />
  </div>
);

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
  />
);

export const UnsupportedComponentNotice = () => (
  <PanelNotice text="An unsupported component string was found in the configuration" />
);

export const NoSettingsConfig = () => <p>No additional config required</p>;
export const JsonOnlyConfigNotice = () => <p>This is only configurable via json at the moment.</p>;
