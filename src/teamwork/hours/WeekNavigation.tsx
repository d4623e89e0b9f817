/*
 * Draws the controls above a time sheet: buttons that step a week back, forward or to the present
 * one, the range of dates between them, and an icon that explains how hours are typed. Neither
 * component keeps state. The week lives in the hook whose result comes in as `navigation`.
 */
import { Button } from '../../ui/Button.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { ArrowLeft, ArrowRight, Info } from '../../ui/icons.ts';
import type { TimesheetNavigation } from './useTimesheetNavigation.ts';

/**
 * Serves as the tooltip's content and as the icon's accessible label, so a screen reader gets the
 * same words.
 */
const hint =
  'Timesheet entries are in hours. To enter minutes, use decimals (8.5 for 8 hours and 30 minutes for example).';

export const WeekNavigation = ({ navigation }: { navigation: TimesheetNavigation }) => (
  <div className="flex items-center gap-2">
    <Button icon={ArrowLeft} onClick={navigation.setToPrevWeek}>
      Prev
    </Button>
    <span className="text-center font-medium whitespace-nowrap text-strong tabular-nums">
      {navigation.displayedDateRange}
    </span>
    <Button onClick={navigation.setToNextWeek}>
      Next
      <ArrowRight size={14} aria-hidden />
    </Button>
    <Button onClick={navigation.setToCurrentWeek}>Current Week</Button>
  </div>
);

export const HoursHint = () => (
  <CustomTooltipWrapper content={hint} className="inline-flex">
    <Info size={16} role="img" aria-label={hint} className="text-muted" />
  </CustomTooltipWrapper>
);
