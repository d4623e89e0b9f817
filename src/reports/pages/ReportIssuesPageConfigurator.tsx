/*
 * Edits the issues page of the report: whether it is on, by which field its table is grouped and
 * which columns it has. It keeps no state; every control sends its one field through `change` to
 * the parent.
 */
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import {
  IssueTableFields,
  issueGroupByFields,
  issueGroupByLabels,
  issueTableColumnLabels,
} from '../config/report-columns.ts';
import { type ReportPageProps, withPage } from './page-props.ts';
import { ReportColumnPicker } from './ReportColumnPicker.tsx';
import { SettingsRow } from './SettingsRow.tsx';

/**
 * Grouping is optional, so the list starts with an entry whose value is null. A configuration
 * without `groupBy` is turned into null below and thus shows 'None'.
 */
const groupings = [
  { label: 'None', value: null },
  ...issueGroupByFields.map((field) => ({ label: issueGroupByLabels[field], value: field })),
];

export function ReportIssuesPageConfigurator({ reportConfig, onChange }: ReportPageProps) {
  const { active, columns, groupBy } = reportConfig.pageConfigs.issues;
  // Merges the given fields into the issues page and hands the whole configuration on.
  const change = (fields: Partial<typeof reportConfig.pageConfigs.issues>) =>
    onChange(withPage(reportConfig, 'issues', fields));
  return (
    <SettingsRow>
      <StyledCheckBox label="Enable" checked={active} onChange={() => change({ active: !active })} />
      <PlainCustomSelect
        select="single"
        label="Group By"
        className="w-52"
        options={groupings}
        value={groupBy ?? null}
        onChoose={(groupBy) => change({ groupBy })}
      />
      <ReportColumnPicker
        fields={IssueTableFields}
        labels={issueTableColumnLabels}
        visible={columns}
        onChange={(columns) => change({ columns })}
      />
    </SettingsRow>
  );
}
