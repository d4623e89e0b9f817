import { type ComponentProps, useEffect, useEffectEvent } from 'react';
import type { OpenValue } from '../../../api/edits/edits.ts';
import { getContrastYIQ } from '../../../domain/colours.ts';
import { cn } from '../../../ui/cn.ts';
import type { GridStyledTable } from '../../../ui/grid/GridStyledTable.tsx';
import { useVisibleOnce } from '../../../ui/useVisibleOnce.ts';
import { RunPlanRunActions } from '../run/RunPlanRunActions.tsx';
import { RunPlanRunDescription } from '../run/RunPlanRunDescription.tsx';
import { RunPlanRunFuel } from '../run/RunPlanRunFuel.tsx';
import { RunPlanRunHeader } from '../run/RunPlanRunHeader.tsx';
import { RunPlanRunTyreSet } from '../run/RunPlanRunTyreSet.tsx';
import { PlannedRunActionItemsCell } from './PlannedRunActionItemsCell.tsx';
import { PlannedRunSequenceRow } from './PlannedRunSequenceRow.tsx';
import { PlannedRunTimingBlock } from './PlannedRunTimingBlock.tsx';
import { WaitingRun } from './WaitingRun.tsx';

type RowGroup = NonNullable<ComponentProps<typeof GridStyledTable>['rowGroups']>[number];

interface PlannedRunRow {
  runID: string;
  index: number;
  isOpen: boolean;
  /** Of folded runs */
  isLive: boolean;
  isWide: boolean;
  /** The person has just added it. */
  isAdded: boolean;
  backgroundColor?: string;
  toggle: (runID: string) => void;
  add: ComponentProps<typeof RunPlanRunActions>['add'];
}

/** In a narrow panel a run takes two lines in place of seven columns, four in a very narrow one, and five at the least. */
export const narrowTable =
  'table-fixed [&>thead]:top-8 @max-[60rem]:block @max-[60rem]:*:block @max-[60rem]:[&_tr]:grid @max-[60rem]:[&_tr]:grid-cols-[122px_178px_114px_minmax(0,1fr)_54px] @max-[36rem]:[&_tr]:grid-cols-[122px_114px_minmax(0,1fr)_54px] @max-[24rem]:[&_tr]:grid-cols-[114px_minmax(0,1fr)_54px]';
const cell = 'px-1.5 py-1 align-top border-b-line-soft border-b @max-[60rem]:h-auto @max-[60rem]:border-b-0';
/** Those that move to the second line */
const second =
  'border-b-line-soft @max-[60rem]:border-b @max-[60rem]:order-1 @max-[36rem]:order-2 @max-[36rem]:col-span-3';
/** What of the first line has to make room in a very narrow panel, also in the head */
export const narrowest = {
  run: '@max-[36rem]:row-span-4 @max-[24rem]:row-span-1 @max-[24rem]:col-span-2',
  timing: '@max-[36rem]:col-span-2 @max-[24rem]:order-1 @max-[24rem]:col-span-full',
  fuel: '@max-[36rem]:order-1',
  tyres: '@max-[36rem]:order-1 @max-[36rem]:col-span-2',
};

/** On the ground of the run every text has the one colour that can be read there. Fields have grounds of their own. */
const readable = '[--color-muted:currentColor]';
const readableFolded = `${readable} [--color-error:currentColor] [--color-warning:currentColor] [--color-accent:currentColor]`;

export function rowsOfRun({
  runID,
  index,
  isOpen,
  isLive,
  isWide,
  isAdded,
  backgroundColor,
  toggle,
  add,
}: PlannedRunRow): RowGroup {
  const ground = index % 2 ? 'bg-surface' : 'bg-page';
  const run = { runID, isOpen };
  const colours = backgroundColor ? { backgroundColor, textColor: getContrastYIQ(backgroundColor) } : {};
  const onColour = backgroundColor && (isOpen ? readable : readableFolded);
  const style = (...more: (string | undefined)[]) => cn(cell, ground, ...more);
  return {
    id: runID,
    rows: [
      [
        {
          value: <RunPlanRunHeader {...run} isAdded={isAdded} toggle={toggle} />,
          cellStyle: style('@max-[60rem]:row-span-2', narrowest.run, onColour),
          ...colours,
        },
        { value: <PlannedRunTimingBlock {...run} isLive={isLive} />, cellStyle: style(narrowest.timing) },
        {
          value: <PlannedRunActionItemsCell {...run} />,
          cellStyle: style(second),
        },
        { value: <RunPlanRunDescription {...run} />, cellStyle: style(second, '@max-[60rem]:col-span-3') },
        { value: <RunPlanRunFuel {...run} />, cellStyle: style(narrowest.fuel) },
        { value: <RunPlanRunTyreSet {...run} />, cellStyle: style(narrowest.tyres) },
        {
          value: ({ listeners, attributes }) => (
            <RunPlanRunActions
              runID={runID}
              add={add}
              handle={{ ...listeners, 'aria-describedby': attributes?.['aria-describedby'] }}
            />
          ),
          cellStyle: style('px-1'),
        },
      ],
      [
        {
          value: <PlannedRunSequenceRow {...run} isWide={isWide} />,
          colSpan: 7,
          // A cell is as wide as its content unless it is told otherwise.
          cellStyle: cn(
            cell,
            ground,
            onColour,
            'max-w-0 border-b-2 border-b-line py-0 @max-[60rem]:col-span-full @max-[60rem]:max-w-none @max-[60rem]:border-b-2',
          ),
          ...colours,
        },
      ],
    ],
  };
}

/** Of a run that the server has still to make */
export const rowOfWaiting = (run: OpenValue): RowGroup => ({
  id: run.name,
  rows: [
    [
      {
        value: <WaitingRun run={run} />,
        colSpan: 7,
        cellStyle: cn(cell, 'border-b-2 border-b-line bg-page @max-[60rem]:col-span-full @max-[60rem]:border-b-2'),
      },
    ],
  ],
});

/** In place of a run that nobody has scrolled to: an open one holds a dozen fields. */
export const rowsToCome = (runID: string, isOpen: boolean, onNear: (runID: string) => void): RowGroup => ({
  id: runID,
  rows: [
    [
      {
        value: <RunToCome runID={runID} isOpen={isOpen} onNear={onNear} />,
        colSpan: 7,
        cellStyle: '@max-[60rem]:col-span-full',
      },
    ],
  ],
});

function RunToCome({ runID, isOpen, onNear }: { runID: string; isOpen: boolean; onNear: (runID: string) => void }) {
  const [isVisible, ref] = useVisibleOnce(200, 600);
  const tell = useEffectEvent(() => onNear(runID));
  useEffect(() => {
    if (isVisible) tell();
  }, [isVisible]);
  // As high as the run will be, so that nothing moves when it is drawn.
  return (
    <div
      ref={ref}
      className={
        isOpen
          ? 'h-50 @max-[60rem]:h-83 @max-[36rem]:h-132 @max-[24rem]:h-170'
          : 'h-28 @max-[60rem]:h-36 @max-[36rem]:h-49 @max-[24rem]:h-65'
      }
    />
  );
}
