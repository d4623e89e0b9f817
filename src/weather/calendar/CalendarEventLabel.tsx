import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { type CalendarSession, entryWords } from './calendar-sessions.ts';

/** With the event, where there is room: sessions of two race series often have the same name and time. */
export function CalendarEventLabel({ session, view }: { session: CalendarSession; view: string }) {
  const { event, shortName } = session;
  const [start, name] = entryWords(session, view);
  const toolTip = `${event?.name ?? ''} - ${shortName ?? ''}`;
  if (view === 'dayGridMonth')
    return (
      <CustomTooltipWrapper content={toolTip} className="cursor-default truncate text-2xs">
        <span className="font-medium">
          {start}
          {name}
        </span>{' '}
        {event?.name}
      </CustomTooltipWrapper>
    );
  return (
    <CustomTooltipWrapper
      content={toolTip}
      className="@container flex size-full cursor-default flex-col flex-wrap content-start gap-x-1 overflow-clip [overflow-clip-margin:2px] text-2xs leading-3.5 *:w-full"
    >
      {/* It stays in sight where the session began above, or the day before, and in an entry no wider than its letters. */}
      <span className="sticky top-0 shrink-0 bg-(--fc-event-color) font-medium wrap-anywhere @max-[1.5rem]:whitespace-nowrap @max-[1.5rem]:[writing-mode:vertical-rl] @max-[0.875rem]:leading-[100cqw]">
        {/* Of sessions side by side the name matters more: their place tells the time. */}
        <span className={name ? '@max-[2.5rem]:hidden' : undefined}>{start}</span>
        {name}
      </span>{' '}
      {/* Lines that an entry is too short for stand in a second column, out of sight, so that none is cut in half. */}
      <span className="min-h-3.5 flex-1 columns-1 overflow-hidden wrap-break-word [column-fill:auto] @max-[1.5rem]:hidden">
        {event?.name}
      </span>
    </CustomTooltipWrapper>
  );
}
