/*
 * Edits the settings of the balance of performance page: whether it is shown, whether only the
 * file is, which sessions it covers and in which layout. Nothing is held here; each control passes
 * its changed field through `change`, and the new configuration comes back as props. The whole
 * form stands inside `ReportBopSessions`, so anything below that reads the tracker context sees
 * the same sessions that are being chosen here.
 */
import { useMemo } from 'react';
import { AnalysisProviders } from '../../analysis/AnalysisProviders.tsx';
import { Button } from '../../ui/Button.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import type { PageConfigs } from '../config/report-config.ts';
import { BopLayoutSelect } from '../layouts/BopLayoutSelect.tsx';
import { BopSessionButtons } from './BopSessionButtons.tsx';
import { BopSessionSelect } from './BopSessionSelect.tsx';
import { chosenSessions } from './bop-sessions.ts';
import { type ReportPageProps, withPage } from './page-props.ts';
import { ReportBopSessions } from './ReportBopSessions.tsx';
import { SettingsRow } from './SettingsRow.tsx';

/** The limits that the cars had in the chosen sessions, and how the report compares them. */
export function ReportBopPageConfigurator({ event, reportConfig, onChange }: ReportPageProps) {
  // `selectedSessions` is not a plain list of IDs: its `source` is either 'current-event' or
  // 'explicit', and only the latter comes with `sessionIds`.
  const { active, bopFileOnly, layout, selectedSessions } = reportConfig.pageConfigs.bop;
  // Takes just the fields that differ. It starts from the configuration of this render, so fields
  // that change together belong in one call; a second call in the same handler would not see the
  // first.
  const change = (fields: Partial<PageConfigs['bop']>) => onChange(withPage(reportConfig, 'bop', fields));
  // The stored choice resolved to IDs, for the buttons that open the limits of each session.
  // `ReportBopSessions` does the same for itself from the configuration.
  const sessionIDs = useMemo(() => chosenSessions(event, selectedSessions), [event, selectedSessions]);
  return (
    <ReportBopSessions event={event} reportConfig={reportConfig}>
      <AnalysisProviders intendedFor="BOP">
        <div className="flex min-h-full flex-col gap-3">
          <SettingsRow>
            <StyledCheckBox
              label="Enable BoP page in Report"
              checked={active}
              onChange={() => change({ active: !active })}
            />
            <StyledCheckBox
              label="Display BoP File Only in Report"
              checked={bopFileOnly}
              onChange={() => change({ bopFileOnly: !bopFileOnly })}
            />
          </SettingsRow>
          <div className="flex items-start gap-2">
            <div className="min-w-0 flex-1">
              <BopSessionSelect
                event={event}
                value={selectedSessions}
                onChange={(selectedSessions) => change({ selectedSessions })}
              />
            </div>
            <Button
              disabled={selectedSessions.source === 'current-event'}
              onClick={() => change({ selectedSessions: { source: 'current-event' } })}
            >
              Reset sessions
            </Button>
          </div>
          <BopSessionButtons sessionIDs={sessionIDs} />
          <BopLayoutSelect layout={layout} onChange={(layout) => change({ layout })} />
        </div>
      </AnalysisProviders>
    </ReportBopSessions>
  );
}
