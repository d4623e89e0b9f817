/*
 * Edits the car setup page: whether it is on, which runs it covers and how its table is built. The
 * table configuration can come from the fields, from an imported file or, as long as none is
 * stored, from a default. Export writes the shown configuration in an envelope with a component
 * name; import accepts only that name and checks the content against the schema before it is
 * stored. Problems of an import end in a notification and leave the configuration as it was.
 */
import { SetupOverviewTableConfigFields } from '../../analysis/comparison/SetupOverviewTableConfigFields.tsx';
import {
  type SetupOverviewTableConfig,
  setupOverviewTableConfigSchema,
} from '../../analysis/comparison/setup-overview-config.ts';
import { ReportOverviewContextProvider } from '../../analysis/data/ReportOverviewContextProvider.tsx';
import { downloadFile } from '../../frame/base/downloadFile.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { ImportFromFileButton } from '../../ui/upload/ImportFromFileButton.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { FlexLayoutContextProvider } from '../../workspace/FlexLayoutContextProvider.tsx';
import { readTabFile } from '../../workspace/tab-file.ts';
import { faultOf } from '../config/report-config.ts';
import { type ReportPageProps, withPage } from './page-props.ts';
import { RunFilter } from './RunFilter.tsx';
import { SettingsRow } from './SettingsRow.tsx';

/**
 * What the fields show and the export writes while the report has no table configuration of its
 * own.
 */
const newTableConfig: SetupOverviewTableConfig = {
  groupBy: '',
  fontSize: 'text-xs',
  fields: [],
  horizontal: false,
  startNumberSort: null,
};

/**
 * Written by the export and demanded by the import, so a change of it would turn away files that
 * were exported before.
 */
const COMPONENT = 'table_SETUPOVERVIEW';

/**
 * `runs` gathers the remaining props, among them the event, and goes to the run filter as a whole.
 */
export function ReportCarSetupPageConfigurator({ reportConfig, onChange, ...runs }: ReportPageProps) {
  const { active, onlyRunSheetIds, tableConfig } = reportConfig.pageConfigs.carSetup;
  // The default is only shown at this point, not stored. Switching the page on or off while
  // `tableConfig` is missing stores it along with `active`; otherwise that spread adds nothing and
  // the existing table stays untouched.
  const shown = tableConfig ?? newTableConfig;
  const change = (fields: object) => onChange(withPage(reportConfig, 'carSetup', fields));

  // Handles the text of an imported file in two steps: first the envelope, then the configuration
  // in it.
  const take = (text: string) => {
    const file = readTabFile(text);
    // The optional chaining lets a file that could not be read fail here, with the same message as
    // one from another component.
    if (file?.component !== COMPONENT)
      return showErrorNotification('Import failed: this file holds no table configuration');
    // `safeParse` returns the error instead of throwing it. What gets stored is the parsed `data`,
    // not the raw content of the file.
    const { data, error } = setupOverviewTableConfigSchema.safeParse(file.config);
    if (data) change({ tableConfig: data });
    else showErrorNotification(`Import failed: ${faultOf(error)}`);
  };
  return (
    <div className="flex flex-col gap-4">
      <SettingsRow>
        <StyledCheckBox
          label="Enable Page in Report"
          checked={active}
          onChange={() => change({ active: !active, ...(!tableConfig && { tableConfig: newTableConfig }) })}
        />
        <ImportFromFileButton
          autoWidth
          accepts=".json"
          onReaderLoad={({ target }) => take(String(target?.result ?? ''))}
        >
          Import
        </ImportFromFileButton>
        <Button
          onClick={() =>
            downloadFile(
              'Car Setup Table Config.json',
              JSON.stringify({ component: COMPONENT, config: shown }),
              'application/json',
            )
          }
        >
          Export
        </Button>
        <WarningMessage
          level="yellow"
          condensed="px-2 py-1"
          classNames="mx-0"
          isFixed
          text="Make sure to click apply, after making changes here."
        />
      </SettingsRow>
      <RunFilter {...runs} value={onlyRunSheetIds} onChange={(ids) => change({ onlyRunSheetIds: ids })} />
      {/* The bar of its buttons is as wide as a dialog. */}
      <div className="overflow-x-clip">
        <ReportOverviewContextProvider eventID={runs.event._id}>
          <FlexLayoutContextProvider intendedFor="REPORT">
            <SetupOverviewTableConfigFields
              // Another configuration than the one that stands in the fields gives fresh ones.
              key={JSON.stringify(shown)}
              nodeConfig={shown}
              onNodeConfigChange={(tableConfig) => change({ tableConfig })}
            />
          </FlexLayoutContextProvider>
        </ReportOverviewContextProvider>
      </div>
    </div>
  );
}
