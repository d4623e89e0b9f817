import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { type CalendarSession, entryText } from './calendar-sessions.ts';

export const CalendarEventLabel = ({ session, view }: { session: CalendarSession; view: string }) => (
  <CustomTooltipWrapper
    content={`${session.event?.name ?? ''} - ${session.shortName ?? ''}`}
    className="block cursor-default truncate px-0.5 text-xs"
  >
    {entryText(session, view)}
  </CustomTooltipWrapper>
);
