/*
 * Switches the appendix page of the report on or off and shows its notes below, which stay
 * editable while the page is off.
 */
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { PageNotes } from './PageNotes.tsx';
import { type ReportPageProps, withPage } from './page-props.ts';

export function ReportAppendixPageConfigurator(props: ReportPageProps) {
  const { reportConfig, onChange } = props;
  const { active } = reportConfig.pageConfigs.appendix;
  return (
    <div className="flex flex-col gap-6">
      <StyledCheckBox
        label="Enable"
        checked={active}
        onChange={() => onChange(withPage(reportConfig, 'appendix', { active: !active }))}
      />
      <PageNotes {...props} page="appendix" heading="Appendix Notes" />
    </div>
  );
}
