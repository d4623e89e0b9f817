/*
 * Draws one cell of a sheet or table according to the shape of its description: a field, a
 * specification, a worked-out figure, a component of its own or plain text. CarCell picks the
 * branch and completes the path; the parts below it take from the setup context whatever depends
 * on the setup, such as a suffix, a warning or a text.
 */
import type { FieldKind } from '../../domain/field-text.ts';
import { cn } from '../../ui/cn.ts';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { CarField, type CarFieldProps } from '../fields/CarField.tsx';
import { SpecificationField } from '../fields/SpecificationField.tsx';
import { useSetupContext } from '../runtime/SetupContextProvider.tsx';
import type { CalculatedValue, Cell, PlacedValue } from './car.ts';
import { units } from './units.ts';

type Look = Pick<CarFieldProps, 'car' | 'aria-label' | 'hideUnits'>;

interface CarCellProps extends Look {
  cell: Cell;
  /** Where the path of its value begins. */
  at?: string;
}

/** What stands at one place of a sheet or table. */
export function CarCell({ cell, at, ...look }: CarCellProps) {
  // With `at` "frontLeft" the value "hRide" becomes "frontLeft.hRide". Without `at` the cell has
  // to hold the whole path.
  const pathOf = (value: string) => (at ? `${at}.${value}` : value);
  // Strings are handled first, because the `in` checks below throw on a string.
  if (typeof cell === 'string') return <CarField {...look} value={pathOf(cell)} />;
  if ('value' in cell) return <PlacedField {...look} {...cell} value={pathOf(cell.value)} />;
  if ('specification' in cell)
    return <SpecificationField of={pathOf(cell.specification)} aria-label={look['aria-label']} />;
  if ('calculate' in cell) return <Calculated {...cell} hideUnits={look.hideUnits} />;
  return 'View' in cell ? <cell.View /> : <ToldText {...cell} />;
}

/** The class is for the ground of what has changed, on which no other colour is drawn. */
const warning = { textColour: 'var(--color-error)', className: 'font-bold text-error-fill' };

function Calculated({ calculate, unit, decimals, warns, hideUnits }: CalculatedValue & Pick<Look, 'hideUnits'>) {
  const value = useSetupContext(({ carSetup }) => calculate(carSetup));
  const isWarned = useSetupContext(({ carSetup }) => !!warns?.(carSetup));
  // The warning is spread last, so its colour wins over one that comes with the unit.
  const look = { ...(units[unit] as FieldKind), hideUnits, ...(isWarned && warning) };
  return <NonEditableValueField {...look} value={value} leastDecimals={decimals} />;
}

function PlacedField({ suffix, warns, decimals, ...field }: Look & PlacedValue) {
  const told = useSetupContext(({ carSetup }) => (typeof suffix === 'function' ? suffix(carSetup) : suffix));
  const isWarned = useSetupContext(({ carSetup }) => !!warns?.(carSetup));
  // A `decimals` of 0 counts as given. The property is left out only when the cell has none.
  const look = { suffix: told, ...(decimals !== undefined && { leastDecimals: decimals }), ...(isWarned && warning) };
  // Passed after `look`, this class replaces the one that came with the warning, so that one is
  // merged in again here.
  const className = cn(isWarned && warning.className, typeof suffix === 'function' && 'flex-nowrap');
  return <CarField {...field} {...look} className={className} />;
}

/** A letter is narrower than a digit, and there is space around the text. */
const widthOfLetters = (count: number) => `${0.75 * count + 1.8}ch`;

/**
 * With `letters` 4 the text is at least 0.75 * 4 + 1.8 = 4.8ch wide. It is cut after two lines, so
 * the title holds all of it.
 */
function ToldText({ text, colour, letters }: Extract<Cell, { text: unknown }>) {
  const told = useSetupContext(({ carSetup }) => (typeof text === 'function' ? text(carSetup) : text));
  return (
    <span
      title={told ?? undefined}
      className={cn('line-clamp-2 px-1 text-center text-xs leading-3 text-muted', colour && 'border-l-4')}
      style={{ borderColor: colour, minWidth: letters && widthOfLetters(letters) }}
    >
      {told}
    </span>
  );
}
