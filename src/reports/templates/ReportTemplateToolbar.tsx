/*
 * Lays out the template controls in two rows. The select, the actions, the title button and the
 * logo work on the one state passed in, so a template chosen in the first changes what the others
 * act on. The notes controls stand apart: they get the event id and keep their own selection. The
 * logo is given both the template's id and updateLogo, and uses the latter when no template is
 * chosen.
 */
import type { ReportConfig } from '../config/report-config.ts';
import type { ReportTemplateState } from '../state/useReportTemplateState.ts';
import { NotesTemplateControls } from './NotesTemplateControls.tsx';
import { RenameReportTitleButton } from './RenameReportTitleButton.tsx';
import { ReportTemplateActions } from './ReportTemplateActions.tsx';
import { ReportTemplateLogoControl } from './ReportTemplateLogoControl.tsx';
import { ReportTemplateSelect } from './ReportTemplateSelect.tsx';

interface ReportTemplateToolbarProps {
  state: ReportTemplateState;
  /** As the pages show it. */
  reportConfig: ReportConfig;
  /**
   * Null without an event, in which case the notes can't be saved as a template.
   */
  eventID: string | null;
}

/** Where settings and notes of reports come from and go to. */
export const ReportTemplateToolbar = ({ state, reportConfig, eventID }: ReportTemplateToolbarProps) => (
  <div className="flex flex-col gap-1">
    <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
      <ReportTemplateSelect state={state} />
      <ReportTemplateActions state={state} reportConfig={reportConfig} />
    </div>
    <div className="flex flex-wrap items-center gap-2">
      <NotesTemplateControls eventID={eventID} />
      <div className="ml-auto flex min-w-0 items-center gap-2">
        {state.reportTitle && <span className="max-w-72 truncate text-muted">{state.reportTitle}</span>}
        <RenameReportTitleButton {...state} />
        <ReportTemplateLogoControl logo={state.logo} templateID={state.template?._id} onLogoChange={state.updateLogo} />
      </div>
    </div>
  </div>
);
