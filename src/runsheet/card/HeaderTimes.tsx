/*
 * Shows a run's start and end in its header, each with a tooltip that names the chosen clock. Both
 * go through one hook that picks the time: normally the run's own start or end, but the hand-set
 * one while an edit of it is open. The picked time then goes to a common display together with the
 * track's time zone.
 */
import { useOpenValue } from '../../api/edits/edits.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';
import { useClock } from '../../ui/domain/useClock.ts';

interface HeaderTimeProps {
  label: string;
  time?: string | null;
  timeFormat: 'DATE_TIME' | 'TIME';
  showIcon?: boolean;
  testId: string;
}

/**
 * What is left in format, the time format and the icon flag, passes straight to DisplayTime.
 * Without a time only the label is drawn.
 */
function HeaderTime({ label, time, testId, ...format }: HeaderTimeProps) {
  const trackTimeZone = useRunSheetContext(({ session }) => session?.event?.track?.timeZone);
  const { preference } = useClock();
  return (
    <CustomTooltipWrapper content={`${preference} TIME`}>
      <span className="flex items-center gap-1 whitespace-nowrap" data-testid={testId}>
        <span className="text-muted">{label}</span>
        {time && (
          <DisplayTime
            {...format}
            dateTime={time}
            useUserPreference
            trackTimeZone={trackTimeZone}
            showSeconds
            classNames="font-medium text-strong"
          />
        )}
      </span>
    </CustomTooltipWrapper>
  );
}

/** What somebody has set counts at once, though only the server knows when a run starts and ends by its laps. */
function useRunTime(name: 'startTime' | 'endTime') {
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id) ?? '';
  const known = useRunSheetContext(({ runSheet }) => runSheet?.[name]);
  // The LTS time wins over the manual one, and null falls through to the manual one.
  const set = useRunSheetContext(({ runSheet }) => runSheet?.[`${name}LTS`] ?? runSheet?.[`${name}Manual`]);
  const ofTiming = useOpenValue('UpdateRunsheetMutation', id, `${name}LTS`);
  const manual = useOpenValue('UpdateRunsheetMutation', id, `${name}Manual`);
  // The open edits only decide whether a hand-set time counts; the time itself comes from the run
  // sheet. With an open edit of startTimeManual to 10:02, no startTimeLTS and a startTime of
  // 10:00, the header shows 10:02, and without an open edit 10:00. If the edit cleared the only
  // hand-set time, the known one shows.
  return ((ofTiming || manual) && set) || known;
}

export const HeaderStartTime = () => (
  <HeaderTime
    label="Start:"
    time={useRunTime('startTime')}
    timeFormat="DATE_TIME"
    testId="runsheet-header-start-time"
  />
);

export const HeaderEndTime = () => (
  <HeaderTime label="End:" time={useRunTime('endTime')} timeFormat="TIME" showIcon testId="runsheet-header-end-time" />
);
