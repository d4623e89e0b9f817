import { type ComponentProps, useEffect, useEffectEvent } from 'react';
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

type RowGroup = NonNullable<ComponentProps<typeof GridStyledTable>['rowGroups']>[number];

export interface PlannedRunRow {
  runID: string;
  index: number;
  isOpen: boolean;
  /** Of folded runs */
  isLive: boolean;
  isWide: boolean;
  backgroundColor?: string;
  toggle: (runID: string) => void;
}

/** In a narrow panel a run takes two lines in place of seven columns. */
export const narrowTable =
  '@max-4xl:block @max-4xl:*:block @max-4xl:[&_tr]:grid @max-4xl:[&_tr]:grid-cols-[122px_178px_114px_minmax(0,1fr)_54px]';
const cell = 'px-1.5 py-1 align-top border-b-line-soft border-b @max-4xl:h-auto @max-4xl:w-auto @max-4xl:border-b-0';
/** Those that move to the second line */
const second = 'border-b-line-soft @max-4xl:border-b @max-4xl:order-1';

/** On the ground of the run every text has the one colour that can be read there. Fields have grounds of their own. */
const readable = '[--color-muted:currentColor]';
const readableFolded = `${readable} [--color-error:currentColor] [--color-warning:currentColor] [--color-accent:currentColor]`;

export function rowsOfRun({ runID, index, isOpen, isLive, isWide, backgroundColor, toggle }: PlannedRunRow): RowGroup {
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
          value: <RunPlanRunHeader {...run} toggle={toggle} />,
          cellStyle: style(isOpen ? 'w-31' : 'w-25', '@max-4xl:row-span-2', onColour),
          ...colours,
        },
        { value: <PlannedRunTimingBlock {...run} isLive={isLive} />, cellStyle: style('w-46') },
        {
          value: <PlannedRunActionItemsCell {...run} />,
          cellStyle: style(second, isOpen ? 'w-42' : 'w-33'),
        },
        { value: <RunPlanRunDescription {...run} />, cellStyle: style(second, '@max-4xl:col-span-3') },
        { value: <RunPlanRunFuel {...run} />, cellStyle: style('w-31') },
        { value: <RunPlanRunTyreSet {...run} />, cellStyle: style('w-44') },
        {
          value: ({ listeners, attributes }) => (
            <RunPlanRunActions
              runID={runID}
              handle={{ ...listeners, 'aria-describedby': attributes?.['aria-describedby'] }}
            />
          ),
          cellStyle: style('w-14 px-1'),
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
            'max-w-0 border-b-2 border-b-line py-0 @max-4xl:col-span-full @max-4xl:max-w-none @max-4xl:border-b-2',
          ),
          ...colours,
        },
      ],
    ],
  };
}

/** In place of a run that nobody has scrolled to: an open one holds a dozen fields. */
export const rowsToCome = (runID: string, isOpen: boolean, onNear: (runID: string) => void): RowGroup => ({
  id: runID,
  rows: [
    [
      {
        value: <RunToCome runID={runID} isOpen={isOpen} onNear={onNear} />,
        colSpan: 7,
        cellStyle: '@max-4xl:col-span-full',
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
  return <div ref={ref} className={isOpen ? 'h-56' : 'h-22'} />;
}
