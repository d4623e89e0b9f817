/*
 * Renders the settings of the run info page: whether it is on, its columns and a filter for its
 * runs. Each change goes up as a complete configuration in which fields of the runInfo part are
 * replaced.
 */
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { runInfoColumnLabels, runInfoFields } from '../config/report-columns.ts';
import { type ReportPageProps, withPage } from './page-props.ts';
import { ReportColumnPicker } from './ReportColumnPicker.tsx';
import { RunFilter } from './RunFilter.tsx';
import { SettingsRow } from './SettingsRow.tsx';

/**
 * The rest object carries event, runSheets and isLoadingRunSheets, which are just the props that
 * RunFilter shares with a page.
 */
export function ReportRunInfoPageConfigurator({ reportConfig, onChange, ...runs }: ReportPageProps) {
  const { active, columns, onlyRunSheetIds } = reportConfig.pageConfigs.runInfo;
  const change = (fields: Partial<typeof reportConfig.pageConfigs.runInfo>) =>
    onChange(withPage(reportConfig, 'runInfo', fields));
  return (
    <SettingsRow>
      <StyledCheckBox label="Enable" checked={active} onChange={() => change({ active: !active })} />
      <ReportColumnPicker
        fields={runInfoFields}
        labels={runInfoColumnLabels}
        visible={columns}
        onChange={(columns) => change({ columns })}
      />
      <RunFilter {...runs} isShort value={onlyRunSheetIds} onChange={(ids) => change({ onlyRunSheetIds: ids })} />
    </SettingsRow>
  );
}
