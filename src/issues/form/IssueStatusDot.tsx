import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { tyreStatusClassName, tyreStatusStyle } from '../../ui/tyreStatusStyle.ts';
import type { IssueStatusOption } from '../useIssueStatuses.ts';

/** The colour of a status. */
export const IssueStatusDot = ({ status }: { status?: IssueStatusOption }) => (
  <CustomTooltipWrapper content={status && `Status: ${status.name}`} className="inline-flex align-middle">
    <span
      role="img"
      aria-label={status ? `Status: ${status.name}` : 'No status'}
      className={cn('inline-block size-4 shrink-0', tyreStatusClassName(status?.color))}
      style={tyreStatusStyle(status?.color)}
    />
  </CustomTooltipWrapper>
);
