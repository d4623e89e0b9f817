/*
 * Gathers the switches of the workspace and its saved layouts in one panel. The checkbox and the
 * toggles read the workspace store and write back through its setters, so other panels that read
 * the same value follow at once. On report pages there is also a button to copy a KPI layout.
 */
import { CustomTooltipWrapper } from '../ui/CustomTooltipWrapper.tsx';
import { LabelledToggle } from '../ui/form/LabelledToggle.tsx';
import { GridStyledTable } from '../ui/grid/GridStyledTable.tsx';
import { StyledCheckBox } from '../ui/StyledCheckBox.tsx';
import { useFlexLayoutContext } from './FlexLayoutContext.ts';
import { ImportKpiConfigButton } from './ImportKpiConfigButton.tsx';
import { SavedLayoutList } from './SavedLayoutList.tsx';
import { SaveLayoutButton } from './SaveLayoutButton.tsx';

/** The switches of the workspace, and the layouts that people have saved for its page. */
export function LayoutSettingsPanel() {
  // Takes the whole store, so the panel redraws at every change in it, a new layout included.
  const layout = useFlexLayoutContext();
  // The labels of the toggles name what a click will do, not the present state: while
  // `layoutIsLocked` is true, the label reads "Unlock Layout". The provider's setters for these
  // two switches also store them on this machine, unlike the debug switch.
  const { layoutIsLocked, showSessionsInPlot, layoutConfig } = layout;
  return (
    <div className="flex h-full flex-col items-start gap-2 overflow-auto p-2">
      <StyledCheckBox
        label="Show Debug Information"
        checked={layout.showDebugInformation}
        onChange={({ target }) => layout.setShowDebugInformation(target.checked)}
      />
      <LabelledToggle
        enabled={layoutIsLocked}
        setEnabled={layout.setLayoutIsLocked}
        label={`${layoutIsLocked ? 'Unlock' : 'Lock'} Layout`}
      />
      <CustomTooltipWrapper content="Activate to show session markers in time based plots">
        <LabelledToggle
          enabled={showSessionsInPlot}
          setEnabled={layout.setShowSessionsInPlot}
          label={`${showSessionsInPlot ? 'Hide' : 'Show'} Sessions`}
        />
      </CustomTooltipWrapper>
      {layout.intendedFor === 'REPORT' && <ImportKpiConfigButton />}
      <div className="w-full">
        <GridStyledTable
          headerItems={[
            { label: 'Current Config:' },
            { label: 'Version', columnWidth: 'w-16' },
            { label: 'Actions', columnWidth: 'w-14' },
          ]}
          rowItems={[[{ value: layoutConfig.name }, { value: layoutConfig.version }, { value: <SaveLayoutButton /> }]]}
        />
      </div>
      <SavedLayoutList />
    </div>
  );
}
