import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { type CalendarSession, entryText } from './calendar-sessions.ts';

/**
 * With the event, where there is room: sessions of two race series often have the same name and time.
 * Lines that an entry is too short for go on in a second column, out of sight, so that none is cut in half.
 */
export const CalendarEventLabel = ({ session, view }: { session: CalendarSession; view: string }) => (
  <CustomTooltipWrapper
    content={`${session.event?.name ?? ''} - ${session.shortName ?? ''}`}
    className={cn(
      'cursor-default overflow-hidden text-2xs',
      view === 'dayGridMonth' ? 'truncate' : 'h-full columns-1 leading-3.5 wrap-normal [column-fill:auto]',
    )}
  >
    <span className="font-medium">{entryText(session, view)}</span> {session.event?.name}
  </CustomTooltipWrapper>
);
