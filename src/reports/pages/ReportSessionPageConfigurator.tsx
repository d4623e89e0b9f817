/*
 * Renders the settings of the sessions page and its notes. Values are read from the sessions part
 * of the configuration, and each change is sent up as a whole new configuration. The options for
 * time zones do not depend on the report, so they are built once when the module loads.
 */
import timeZones from '@vvo/tzdb/time-zones-names.json';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { defaultReportTimeZones, sessionInfoColumnLabels, sessionInfoFields } from '../config/report-columns.ts';
import { NotesTitleInput } from './NotesTitleInput.tsx';
import { PageNotes } from './PageNotes.tsx';
import { type ReportPageProps, withPage } from './page-props.ts';
import { ReportColumnPicker } from './ReportColumnPicker.tsx';
import { SettingsRow } from './SettingsRow.tsx';

/**
 * The default zones lead the list, and the Set removes their second occurrence further down. With
 * defaults ['UTC'] and names ['Europe/Paris', 'UTC'] the options are UTC, then Europe/Paris.
 */
const zones = [...new Set([...defaultReportTimeZones, ...timeZones])].map((zone) => ({ label: zone, value: zone }));

export function ReportSessionPageConfigurator(props: ReportPageProps) {
  const { reportConfig, onChange } = props;
  const { active, columns, displayedTimeZones, noteTitle, showTimingOverview } = reportConfig.pageConfigs.sessions;
  // The other fields of the page stay as they are, so a caller names just what it changes. Where
  // the zones fall back to the defaults, they are copied, which keeps the shared default array
  // itself out of the configuration.
  const change = (fields: Partial<typeof reportConfig.pageConfigs.sessions>) =>
    onChange(withPage(reportConfig, 'sessions', fields));
  return (
    <div className="flex flex-col gap-6">
      <SettingsRow>
        <StyledCheckBox label="Enable" checked={active} onChange={() => change({ active: !active })} />
        <PlainCustomSelect
          select="multiple"
          label="Displayed Timezone"
          className="w-80"
          options={zones}
          value={displayedTimeZones}
          // One at least: times mean nothing without.
          onChange={(zones) => change({ displayedTimeZones: zones.length ? zones : [...defaultReportTimeZones] })}
        />
        <ReportColumnPicker
          fields={sessionInfoFields}
          labels={sessionInfoColumnLabels}
          visible={columns}
          onChange={(columns) => change({ columns })}
        />
        <NotesTitleInput value={noteTitle} onChange={(noteTitle) => change({ noteTitle })} />
        <StyledCheckBox
          label="Show Timing Overview"
          checked={showTimingOverview}
          onChange={() => change({ showTimingOverview: !showTimingOverview })}
        />
      </SettingsRow>
      <PageNotes {...props} page="sessions" heading="Session Notes" />
    </div>
  );
}
