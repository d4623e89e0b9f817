/*
 * Shows the timing configurations as a table, each row joining the stored config with its live
 * status and the event it belongs to. The live part is worked out by liveState, and the event is
 * looked up in the list of all events loaded here. Changing the event is written straight from the
 * row, whereas switching and removing are handed to the parent. Details of the session matching
 * open in a dialog that the rows share.
 */
import { useUpdateTimingServiceConfigForMultipleEventsControllerMutation } from '../../api/generated/operations/UpdateTimingServiceConfigForMultipleEventsController.ts';
import { useWrite } from '../../api/useWrite.ts';
import { formatLocalDateTime, tDayString } from '../../domain/time.ts';
import { timingServicePaths } from '../../frame/base/paths.ts';
import type { useTimingServiceStatus } from '../../frame/timing/useTimingServiceStatus.ts';
import { useRowDialog } from '../../records/useRowDialogs.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { useFetchAndPrepareEventData } from '../../ui/domain/useFetchAndPrepareEventData.ts';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { TableItemActionEdit } from '../../ui/grid/PlainTable.tsx';
import { Info, Trash2 } from '../../ui/icons.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { EventSelect } from '../forms/EventSelect.tsx';
import { liveState } from './live-state.ts';
import { TimingMatchInfoModal } from './timing-dialogs.tsx';
import { showTimingConfigs, type TimingConfig } from './useTimingServiceConfigs.ts';

/**
 * The type of timingStatus is taken from the hook that delivers it, so the two can't drift apart.
 */
type TimingConfigTableProps = Pick<ReturnType<typeof useTimingServiceStatus>, 'timingStatus'> & {
  configs: TimingConfig[];
  /** Asks before it starts or stops one. */
  onSwitch?: (config: TimingConfig) => void;
  onRemove?: (config: TimingConfig) => void;
};

/**
 * The cells that rowOf returns stand in this same order. A column added or moved here needs the
 * same change there.
 */
const headerItems = [
  { label: 'Active', columnWidth: 'w-14' },
  { label: 'Name', columnWidth: 'min-w-28' },
  { label: 'Event', columnWidth: 'w-1/5 min-w-44' },
  { label: 'Event Date', columnWidth: 'min-w-24' },
  { label: 'Series' },
  { label: 'Server (url:port)' },
  { label: 'Status' },
  { label: 'Declared Session', columnWidth: 'min-w-22' },
  { label: 'Matched Session', columnWidth: 'min-w-22' },
  { label: 'Info' },
  { label: 'Last Message' },
  { label: 'Actions' },
];

/**
 * Both callbacks are optional: without them the checkbox and the bin are still drawn, but a click
 * on them does nothing.
 */
export function TimingConfigTable({ configs, timingStatus, onSwitch, onRemove }: TimingConfigTableProps) {
  useClock();
  const { flatEventData } = useFetchAndPrepareEventData();
  // There's no text for success here, because each call passes its own, with the name of the
  // config in it.
  const update = useWrite({
    useMutation: useUpdateTimingServiceConfigForMultipleEventsControllerMutation,
    failed: 'Unable to change the event',
    refresh: showTimingConfigs,
  });
  // One dialog serves the whole table. It's rendered once beside the grid, and a row opens it with
  // its own matchInfo.
  const [showReport, dialogs] = useRowDialog(TimingMatchInfoModal);

  const rowOf = (config: TimingConfig) => {
    const { _id: id, name, active, eventID, timingRaceSeries, timingURL, timingPort } = config;
    // The status is looked up by the id of the config and may be missing, for instance before any
    // has arrived. liveState therefore gets the stored `active` flag as well.
    const live = liveState(active, timingStatus?.[id]);
    // Stays undefined while the events are loading or when the config has no event; the date cell
    // then formats undefined.
    const event = flatEventData?.find(({ _id }) => _id === eventID);
    // The declared and the matched session share tooltip and colour and differ only in their text.
    const session = (text: string) => (
      <CustomTooltipWrapper content={live.declared} className={cn('cursor-default', live.sessionColour)}>
        {text}
      </CustomTooltipWrapper>
    );
    // The checkbox shows the stored `active` flag, so a click alone doesn't tick it; it changes
    // when the configs do. An active config has its event select read-only and its bin disabled,
    // so it must be stopped first. The empty catch on the event's update keeps a failed write from
    // becoming an unhandled rejection, as nothing here waits for it. The server cell may wrap
    // after the colon, between address and port.
    return [
      {
        value: (
          <StyledCheckBox aria-label={`${name} is active`} checked={!!active} onChange={() => onSwitch?.(config)} />
        ),
      },
      { value: name },
      {
        value: (
          // As narrow as its column, however long the event's name is.
          <div className="w-0 min-w-full">
            <EventSelect
              condensed
              label={`Event of ${name}`}
              value={eventID}
              isReadOnly={!!active}
              onChange={(eventID) =>
                void update({ id, record: { eventID } }, `Updated timing service config: "${name}"`).catch(() => {})
              }
            />
          </div>
        ),
      },
      { value: formatLocalDateTime(event?.tEventStart) },
      { value: timingRaceSeries },
      {
        value: timingURL && (
          <>
            {timingURL}:<wbr />
            {timingPort}
          </>
        ),
      },
      {
        value: (
          <CustomTooltipWrapper content={live.message} className={cn('cursor-default', live.statusColour)}>
            {live.status}
          </CustomTooltipWrapper>
        ),
        cellStyle: cn('font-medium', live.statusColour),
      },
      { value: session(live.declaredName) },
      { value: session(live.matchedName) },
      {
        value: (
          <IconButton
            icon={Info}
            label="Click to show matching details."
            className={live.sessionColour}
            onClick={() => showReport(live.matchInfo)}
          />
        ),
      },
      { value: tDayString(live.lastMessage) || '-- : --', cellStyle: 'tabular-nums' },
      {
        value: (
          <span className="flex">
            <TableItemActionEdit route={timingServicePaths.getIdPath({ id })} ariaLabel={`Edit ${name}`} />
            <IconButton
              icon={Trash2}
              label={`Remove ${name}`}
              disabled={!!active}
              className="enabled:hover:text-error"
              onClick={() => onRemove?.(config)}
            />
          </span>
        ),
      },
    ];
  };
  return (
    <>
      <GridStyledTable
        // Rather two lines than words cut in two.
        tableStyle="[&_td]:break-words"
        headerItems={headerItems}
        rowKeys={configs.map(({ _id }) => _id)}
        rowItems={configs.map(rowOf)}
      />
      {dialogs}
    </>
  );
}
