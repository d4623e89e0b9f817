/*
 * Gives the settings forms for run sheet tabs and setup sheet tabs. Each exported component
 * queries its own list of layouts and hands it to one shared form, along with the name of the
 * setting that stores the choice. The form keeps no state of its own: it shows `config` and passes
 * every change up through `setConfig`.
 */
import { useGetRunSheetStyleListQuery } from '../../api/generated/operations/GetRunSheetStyleList.ts';
import { useGetSetupSheetStyleListQuery } from '../../api/generated/operations/GetSetupSheetStyleList.ts';
import { notNullish } from '../../domain/guards.ts';
import { DataState } from '../../ui/DataState.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import type { PanelSettingsProps } from '../../workspace/panel-settings.ts';

/**
 * Both kinds of tab share this shape, but a form reads and writes only the layout field that
 * `layoutName` gives it.
 */
interface ScopedTabConfig {
  scope?: string;
  hideHeader?: boolean;
  runSheetLayoutID?: string;
  setupSheetLayoutID?: string;
}

type LayoutName = 'runSheetLayoutID' | 'setupSheetLayoutID';

interface ScopedTabConfigProps extends PanelSettingsProps<ScopedTabConfig> {
  layoutName: LayoutName;
  layouts: { data?: readonly ({ _id: string; name: string | null } | null)[] | null; isError: boolean };
}

/** Whose run the tab shows, and in which layout. */
function ScopedTabConfigFields({ config, setConfig, layoutName, layouts: { data, isError } }: ScopedTabConfigProps) {
  // Without a list the whole form gives way to the loading or error state. An error beside data
  // that is there doesn't hide the form, and an empty list still draws it, with the blank option
  // alone.
  if (!data) return <DataState data={undefined} isError={isError} />;
  // The old settings are spread first, so the other fields survive: `{ scope: 'primary',
  // hideHeader: true }` changed by `{ scope: 'secondary' }` keeps its `hideHeader`. The blank
  // option stores an empty string and doesn't remove the field.
  const change = (fields: ScopedTabConfig) => setConfig({ ...config, ...fields });
  return (
    <div className="flex flex-col items-start gap-2">
      <StyledCheckBox
        label="Hide Header"
        checked={config.hideHeader === true}
        onChange={({ target }) => change({ hideHeader: target.checked })}
      />
      <StyledSelectSmall
        label="Scope:"
        value={config.scope ?? ''}
        onChange={({ target }) => change({ scope: target.value })}
      >
        <option value="" />
        <option value="primary">Primary</option>
        <option value="secondary">Secondary</option>
      </StyledSelectSmall>
      <StyledSelectSmall
        label="Layout:"
        value={config[layoutName] ?? ''}
        onChange={({ target }) => change({ [layoutName]: target.value })}
      >
        <option value="" />
        {data.filter(notNullish).map(({ _id, name }) => (
          <option key={_id} value={_id}>
            {name}
          </option>
        ))}
      </StyledSelectSmall>
    </div>
  );
}

export function RunSheetTabConfig(props: PanelSettingsProps<ScopedTabConfig>) {
  const { data, isError } = useGetRunSheetStyleListQuery({});
  const layouts = { data: data?.runSheetStyles?.items, isError };
  return <ScopedTabConfigFields {...props} layoutName="runSheetLayoutID" layouts={layouts} />;
}

export function SetupSheetTabConfig(props: PanelSettingsProps<ScopedTabConfig>) {
  const { data, isError } = useGetSetupSheetStyleListQuery({});
  const layouts = { data: data?.setupSheetStyles?.items, isError };
  return <ScopedTabConfigFields {...props} layoutName="setupSheetLayoutID" layouts={layouts} />;
}
