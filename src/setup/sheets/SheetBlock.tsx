/*
 * Draws a block of the sheet as a frame with an optional title and its groups, either in one
 * column or, when it is wide, spread over several by sideBySide. A group with rows goes to
 * GroupRows, and one with a View draws itself from the same path and car. Whether the block is
 * open is kept here and lost when it unmounts.
 */
import { sumBy } from 'es-toolkit';
import { useState } from 'react';
import { IconButton } from '../../ui/Button.tsx';
import { Minus, Plus } from '../../ui/icons.ts';
import { plotColors } from '../../ui/plot-theme.ts';
import { CarComponentGroupWrapper, CarComponentTitle, CarComponentWrapper } from '../CarComponent.tsx';
import { CopyValuesLink } from './CopyValuesLink.tsx';
import type { Block, Car } from './car.ts';
import { GroupRows } from './GroupRows.tsx';

/**
 * Looked up by the block's `at`. A path that isn't a corner, such as "front" or none, finds no
 * colour.
 */
const cornerColours: Record<string, string> = {
  frontLeft: plotColors[0],
  frontRight: plotColors[1],
  rearLeft: plotColors[2],
  rearRight: plotColors[3],
};

type Groups = Block['groups'];

/**
 * Height is counted in rows, and a group that draws itself counts as one.
 */
const heightOf = (groups: Groups) => sumBy(groups, (group) => ('rows' in group ? group.rows.length : 1));

/**
 * Columns in the order of the groups, none higher than the highest group. CSS columns would do it too, but in them the
 * browser lays out all fields again for each letter that is typed.
 */
function sideBySide(groups: Groups): Groups[] {
  // Heights of 5, 2, 3 and 4 give a limit of 5 and the columns [5], [2, 3] and [4].
  const highest = Math.max(...groups.map((group) => heightOf([group])));
  // Starts with an empty column so that there is always a last one. The first group never exceeds
  // the limit alone, so it fills this column.
  const columns: Groups[number][][] = [[]];
  for (const group of groups) {
    const last = columns[columns.length - 1];
    if (heightOf([...last, group]) > highest) columns.push([group]);
    else last.push(group);
  }
  return columns;
}

interface SheetBlockProps {
  car: Car;
  block: Block;
}

/** A part of the car with its values. */
export function SheetBlock({ car, block }: SheetBlockProps) {
  const { title, at = '', groups, isClosed: startsClosed, isWide, copies } = block;
  // The description only sets the first state; a later change of it doesn't open or close the
  // block.
  const [isClosed, setClosed] = useState(!!startsClosed);
  // Stands in the title's action, and only where there is nothing to copy. A block that starts
  // closed therefore needs a title and no `copies`.
  const toggle = (
    <IconButton
      small
      icon={isClosed ? Plus : Minus}
      label={`${isClosed ? 'Open' : 'Close'} ${title}`}
      aria-expanded={!isClosed}
      onClick={() => setClosed(!isClosed)}
    />
  );
  return (
    <CarComponentWrapper borderColor={cornerColours[at]}>
      {title && (
        <CarComponentTitle
          rightAction={copies ? <CopyValuesLink car={car} from={at} {...copies} /> : startsClosed && toggle}
        >
          {title}
        </CarComponentTitle>
      )}
      {!isClosed && (
        <div className={isWide ? 'grid grid-cols-[repeat(auto-fit,minmax(16rem,1fr))] items-start' : undefined}>
          {(isWide ? sideBySide(groups) : [groups]).map((column, place) => (
            <div key={place} className="min-w-0">
              {column.map((group, index) => (
                <div key={index} className="border-line-soft not-first:border-t">
                  <CarComponentGroupWrapper>
                    {'View' in group ? (
                      <group.View at={at} car={car} />
                    ) : (
                      <GroupRows car={car} at={at} group={group} title={title} />
                    )}
                  </CarComponentGroupWrapper>
                </div>
              ))}
            </div>
          ))}
        </div>
      )}
    </CarComponentWrapper>
  );
}
