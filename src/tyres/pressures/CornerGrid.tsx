/*
 * Draws a value for each corner of the car as a two by two grid, converting nothing itself but
 * passing the pressure or temperature unit chosen for the sheet to the value field. Corners lays
 * out the cells and calls its child function once per corner. CornerGrid fills each cell with a
 * pressure and, if asked, a temperature on the outer side. Planned values are set in italics, so
 * they can be told from recorded ones.
 */
import type { ReactNode } from 'react';
import { type Corner, corners, isLeft } from '../../domain/corners.ts';
import { convertPressureUnitToAccuratePSI } from '../../domain/numbers.ts';
import { cn } from '../../ui/cn.ts';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { usePressureSheet } from './PressureSheet.tsx';
import type { RunValue } from './tyre-pressures.ts';

type Shown = RunValue | number | null;
/**
 * A bare number passes through. As typeof null is 'object', null takes the first branch too, and
 * the optional chaining turns it into undefined.
 */
const numberOf = (shown: Shown) => (typeof shown === 'object' ? shown?.value : shown);
const lookOf = (shown: Shown) => cn('min-h-4 px-0', typeof shown === 'object' && shown?.isPlanned && 'italic');

/** One value of each corner, as one looks down on the car: front above rear. */
export const Corners = ({ className, children }: { className?: string; children: (corner: Corner) => ReactNode }) => (
  <div className={cn('grid w-max grid-cols-2 gap-x-1.5 gap-y-0.5', className)}>
    {corners.map((corner) => (
      <div key={corner} className="flex items-center gap-1">
        {children(corner)}
      </div>
    ))}
  </div>
);

export function Pressure({ of }: { of: Shown }) {
  const unit = usePressureSheet(({ pressureUnit }) => pressureUnit);
  const value = numberOf(of);
  // NaN is a number to typeof, so it is ruled out separately; an unknown value gets no psi tooltip
  // and smaller text.
  const isKnown = typeof value === 'number' && !Number.isNaN(value);
  return (
    <span title={unit === 'PSI' && isKnown ? psiText(value) : undefined}>
      <NonEditableValueField
        value={value}
        typedUnit={{ type: 'PRESSURE', unit }}
        limitDecimals={2}
        hideUnits
        textAlign="right"
        className={cn(lookOf(of), 'w-8.5', !isKnown && 'text-xs')}
      />
    </span>
  );
}

/**
 * The field beside it is limited to two decimals, so with PSI chosen the tooltip carries the more
 * accurate figure.
 */
export const psiText = (pascals: number) => `psi: ${convertPressureUnitToAccuratePSI(pascals)}`;

export function Temperature({ of }: { of: Shown }) {
  const unit = usePressureSheet(({ temperatureUnit }) => temperatureUnit);
  return (
    <NonEditableValueField
      value={numberOf(of)}
      typedUnit={{ type: 'TEMPERATURE', unit }}
      className={cn(lookOf(of), 'gap-0 text-2xs text-muted [&>span]:text-2xs')}
    />
  );
}

interface CornerGridProps {
  pressure: (corner: Corner) => Shown;
  /** Outside of the pressures, so that those of an axle stand side by side. */
  temperature?: (corner: Corner) => Shown;
}

export const CornerGrid = ({ pressure, temperature }: CornerGridProps) => (
  <Corners>
    {(corner) => (
      <>
        {isLeft(corner) && temperature && <Temperature of={temperature(corner)} />}
        <Pressure of={pressure(corner)} />
        {!isLeft(corner) && temperature && <Temperature of={temperature(corner)} />}
      </>
    )}
  </Corners>
);
