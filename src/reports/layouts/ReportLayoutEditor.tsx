/*
 * Shows the workspace and, above it, a warning while a plot in the layout draws against the global
 * axis. The button in the warning rewrites the model in the shared workspace context, and the
 * check then runs on the new model.
 */
import { useMemo } from 'react';
import { useGlobalAxisContext } from '../../analysis/plots/GlobalAxisContext.tsx';
import { Button } from '../../ui/Button.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useFlexLayoutContext, useLatestFlexLayout } from '../../workspace/FlexLayoutContext.ts';
import { VelmoraFlexLayout } from '../../workspace/VelmoraFlexLayout.tsx';
import { hasGlobalAxis, withLocalAxes } from './report-layouts.ts';

/** The workspace in which the plots of the report are arranged. */
export const ReportLayoutEditor = () => (
  <>
    <GlobalAxisWarning />
    <div className="relative min-h-100 flex-1 border border-line">
      <div className="absolute inset-0">
        <VelmoraFlexLayout />
      </div>
    </div>
  </>
);

function GlobalAxisWarning() {
  const model = useFlexLayoutContext((layout) => layout.layoutConfig.model);
  // The check walks through the whole layout and those nested in it, so it is repeated only for
  // another model.
  const isGlobal = useMemo(() => hasGlobalAxis(model), [model]);
  const { globalXAxis } = useGlobalAxisContext();
  const latest = useLatestFlexLayout();

  function convert() {
    // Read at the click, since this component subscribes to the model alone and the other settings
    // are written back with it.
    const { layoutConfig, setLayoutConfig, setCurrentLayoutIsUnsaved } = latest();
    setLayoutConfig({ ...layoutConfig, model: withLocalAxes(layoutConfig.model, globalXAxis) });
    // The conversion changes only what the editor holds. This flag also makes KpiLayoutSelect ask
    // for the config to be saved.
    setCurrentLayoutIsUnsaved(true);
  }
  return (
    isGlobal && (
      <WarningMessage
        level="yellow"
        condensed
        isFullWidth
        text="Layout contains global axis which is not supported by report."
      >
        <Button className="ml-3" onClick={convert}>
          Convert to local axis.
        </Button>
      </WarningMessage>
    )
  );
}
