import { config_default } from '../../frame/base/settings.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';

interface HeaderTimeProps {
  label: string;
  time?: string | null;
  timeFormat: 'DATE_TIME' | 'TIME';
  showIcon?: boolean;
  testId: string;
}

function HeaderTime({ label, time, testId, ...format }: HeaderTimeProps) {
  const trackTimeZone = useRunSheetContext(({ session }) => session?.event?.track?.timeZone);
  return (
    <CustomTooltipWrapper content={`${config_default.get('timezone.preference') || 'LAPTOP'} TIME`}>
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

export const HeaderStartTime = () => (
  <HeaderTime
    label="Start:"
    time={useRunSheetContext(({ runSheet }) => runSheet?.startTime)}
    timeFormat="DATE_TIME"
    testId="runsheet-header-start-time"
  />
);

export const HeaderEndTime = () => (
  <HeaderTime
    label="End:"
    time={useRunSheetContext(({ runSheet }) => runSheet?.endTime)}
    timeFormat="TIME"
    showIcon
    testId="runsheet-header-end-time"
  />
);
