/*
 * Renders the settings of the parts page and its notes. One stored list, tableColumns, serves two
 * pickers: it is split into standard columns and tracking items, each picker edits its own share,
 * and a change joins that share with the untouched other one. The names of the tracking items come
 * from a query over the event's sessions.
 */
import { useMemo } from 'react';
import { useTrackingItemNamesForPartsReportQuery } from '../../api/generated/operations/TrackingItemNamesForPartsReport.ts';
import type { TrackingItemNamesForPartsReportQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { defaultPartsTableColumns, standardPartColumns } from '../config/report-columns.ts';
import { NotesTitleInput } from './NotesTitleInput.tsx';
import { PageNotes } from './PageNotes.tsx';
import { type ReportPageProps, withPage } from './page-props.ts';
import { ReportColumnPicker } from './ReportColumnPicker.tsx';
import { SettingsRow } from './SettingsRow.tsx';

/**
 * Typed as plain strings so that includes accepts any column name found in the configuration.
 */
const standard: readonly string[] = standardPartColumns;
/** These columns are called by their names. */
const labelsOf = (fields: readonly string[]) => Object.fromEntries(fields.map((field) => [field, field]));
const standardLabels = labelsOf(standard);

const namesOf = ({ trackingItemNamesForSessions }: TrackingItemNamesForPartsReportQuery) =>
  present(trackingItemNamesForSessions);

export function ReportPartsPageConfigurator(props: ReportPageProps) {
  const { event, reportConfig, onChange } = props;
  const { active, groupPartsByChassisAssemblyName, noteTitle, tableColumns } = reportConfig.pageConfigs.parts;
  const change = (fields: Partial<typeof reportConfig.pageConfigs.parts>) =>
    onChange(withPage(reportConfig, 'parts', fields));

  const sessionIDs = useMemo(() => present(event.sessions).map(({ _id }) => _id), [event.sessions]);
  const { data: names = [] } = useTrackingItemNamesForPartsReportQuery({ sessionIDs }, { select: namesOf });
  // Joining puts standard columns before tracking items, whichever picker was used. With 'A' and
  // 'B' standard and ['X', 'A'] stored, choosing ['A', 'B'] in the first picker stores ['A', 'B',
  // 'X'].
  const shownStandard = tableColumns.filter((column) => standard.includes(column));
  const shownTracking = tableColumns.filter((column) => !standard.includes(column));
  // Stored items that the query does not name stay on offer, so that they can still be taken off;
  // the Set drops repeats. Names ['X', 'Y'] and shown ['Y', 'Z'] give ['X', 'Y', 'Z']. Before the
  // query has data just the stored items are offered, and with none at all the second picker is
  // left out.
  const tracking = [...new Set([...names, ...shownTracking])];
  return (
    <div className="flex flex-col gap-6">
      <SettingsRow>
        <StyledCheckBox label="Enable" checked={active} onChange={() => change({ active: !active })} />
        <StyledCheckBox
          label="Group Parts By Chassis Assembly Name"
          checked={groupPartsByChassisAssemblyName}
          onChange={() => change({ groupPartsByChassisAssemblyName: !groupPartsByChassisAssemblyName })}
        />
        <NotesTitleInput value={noteTitle} onChange={(noteTitle) => change({ noteTitle })} />
        <ReportColumnPicker
          fields={standard}
          labels={standardLabels}
          visible={shownStandard}
          defaults={defaultPartsTableColumns}
          onChange={(columns) => change({ tableColumns: [...columns, ...shownTracking] })}
        />
        {tracking.length > 0 && (
          <ReportColumnPicker
            label="Tracking Items"
            fields={tracking}
            labels={labelsOf(tracking)}
            visible={shownTracking}
            defaults={[]}
            onChange={(columns) => change({ tableColumns: [...shownStandard, ...columns] })}
          />
        )}
      </SettingsRow>
      <PageNotes {...props} page="parts" heading="Parts Notes" />
    </div>
  );
}
