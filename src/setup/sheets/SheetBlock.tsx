import { useState } from 'react';
import { IconButton } from '../../ui/Button.tsx';
import { Minus, Plus } from '../../ui/icons.ts';
import { plotColors } from '../../ui/plot-theme.ts';
import { CarComponentGroupWrapper, CarComponentTitle, CarComponentWrapper } from '../CarComponent.tsx';
import { CopyValuesLink } from './CopyValuesLink.tsx';
import type { Block, Car } from './car.ts';
import { GroupRows } from './GroupRows.tsx';

const cornerColours: Record<string, string> = {
  frontLeft: plotColors[0],
  frontRight: plotColors[1],
  rearLeft: plotColors[2],
  rearRight: plotColors[3],
};

interface SheetBlockProps {
  car: Car;
  block: Block;
}

/** A part of the car with its values. */
export function SheetBlock({ car, block }: SheetBlockProps) {
  const { title, at = '', groups, isClosed: startsClosed, isWide, copies } = block;
  const [isClosed, setClosed] = useState(!!startsClosed);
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
        <CarComponentTitle rightAction={copies ? <CopyValuesLink from={at} {...copies} /> : startsClosed && toggle}>
          {title}
        </CarComponentTitle>
      )}
      {!isClosed && (
        <div style={{ columns: isWide ? `${Math.min(groups.length, 6)} 16rem` : undefined }}>
          {groups.map((group, index) => (
            <div key={index} className="break-inside-avoid border-line-soft not-first:border-t">
              <CarComponentGroupWrapper>
                {'View' in group ? <group.View {...{ at, car }} /> : <GroupRows {...{ car, at, group, title }} />}
              </CarComponentGroupWrapper>
            </div>
          ))}
        </div>
      )}
    </CarComponentWrapper>
  );
}
