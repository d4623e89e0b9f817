/*
 * A checkbox that approves one entry or one person's day. While an approval is under way it shows
 * the asked value, otherwise the server's.
 */
import { isSecondClick } from '../../ui/doubleClick.ts';
import { CheckBox } from '../../ui/StyledCheckBox.tsx';
import { useApprovalsView, useLatestApprovals } from './approvals-view.ts';
import { type Approved, approvalKey } from './useApproval.ts';

interface TimesheetApprovalFieldProps {
  /** One entry, or a person's whole day. */
  what: Approved;
  currentServerValue: boolean;
  label: string;
}

export function TimesheetApprovalField({ what, currentServerValue, label }: TimesheetApprovalFieldProps) {
  const key = approvalKey(what);
  // Undefined means nothing is asked; false is a real answer, hence `??` below and not `||`.
  const asked = useApprovalsView((view) => view.asked.get(key));
  const latest = useLatestApprovals();
  return (
    <CheckBox
      aria-label={label}
      title={label}
      aria-busy={asked !== undefined || undefined}
      checked={asked ?? currentServerValue}
      onChange={({ target, nativeEvent }) => {
        // React reports a checkbox change from the click event, so the cast holds. `latest()` is
        // read at the click, not at render.
        if (!isSecondClick(nativeEvent as MouseEvent)) void latest().approve(what, target.checked);
      }}
    />
  );
}
