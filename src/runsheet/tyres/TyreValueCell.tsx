/*
 * Shows one value of one tyre as a field of the run sheet, marked where it differs from another
 * run. Both exported cells work out that mark and leave the field itself to Cell, which builds its
 * path and takes its limit colours from that path. Pressures have a second form: in the delta view
 * of a secondary selection the difference is shown in place of the value, and can't be edited.
 */
import type { Corner } from '../../domain/corners.ts';
import type { ServerValue } from '../../domain/values.ts';
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';
import { Input } from '../../ui/Input.tsx';
import { useTyreComparison } from './tyre-comparison.ts';
import type { RunTyre, TyrePressure } from './tyre-corners.ts';
import type { TyreFormat } from './tyre-formats.ts';
import type { TyreTableRow } from './tyre-rows.ts';
import { useLimitColours } from './useLimitColours.ts';
import { useTyreDeltaValue } from './useTyreDeltaValue.ts';

interface TyreValueCellProps<Field extends keyof RunTyre = keyof RunTyre> {
  corner: Corner;
  field: Field;
  /** Of a list. */
  point?: number;
  row: TyreTableRow;
  format: TyreFormat;
  placeholder?: ServerValue;
}

/** A point of a list has little room. */
const POINT = 'min-w-8 flex-1 [--field-padding:2px]';

/** A value of one tyre that can be typed. It is yellow where it differs from the run before, if the row asks for that. */
export function TyreValueCell({ corner, field, point, row, format, placeholder }: TyreValueCellProps) {
  const hasChanged = useTyreComparison(corner, field, row.highlightChanges);
  return (
    <Cell
      corner={corner}
      field={field}
      point={point}
      row={row}
      format={format}
      placeholder={placeholder}
      hasChanged={hasChanged}
    />
  );
}

/** The same for a pressure. Beside another selection's run it is compared with that one. */
export function TyrePressureCell({ corner, field, row, format, placeholder }: TyreValueCellProps<TyrePressure>) {
  const delta = useTyreDeltaValue(corner, field, format);
  // The hook has to run on every render, so it is told not to highlight, rather than left out,
  // when another selection is compared. Its result isn't used then.
  const isNew = useTyreComparison(corner, field, row.highlightChanges && !delta.comparingScopes);
  const hasChanged = delta.comparingScopes ? delta.differs : isNew;
  if (!delta.isSecondaryDeltaView)
    return (
      <Cell corner={corner} field={field} row={row} format={format} placeholder={placeholder} hasChanged={hasChanged} />
    );
  // A plain input and not a run sheet field, because a difference is no value that could be saved.
  return (
    <Input
      inputSize="condensed"
      disabled
      readOnly
      textAlign="center"
      value={delta.formattedDisplayValue}
      hasChanged={delta.hasChanged}
      aria-label={nameOf({ corner, row })}
      className="w-full"
    />
  );
}

/**
 * Points count from 0 in the data and from 1 in the name: label 'Tread', corner FL and point 0
 * give 'Tread FL 1'. Adding 1 also keeps the first point from being filtered out as a 0; a missing
 * label or point drops out.
 */
const nameOf = ({ corner, point, row }: Pick<TyreValueCellProps, 'corner' | 'point' | 'row'>) =>
  [row.label, corner, point !== undefined && point + 1].filter(Boolean).join(' ');

interface CellProps extends TyreValueCellProps {
  hasChanged: boolean;
}

function Cell({ corner, field, point, row, format, placeholder, hasChanged }: CellProps) {
  // Compared with undefined, since point 0 is a real place: on FL it gives a path that starts with
  // tyreFL and ends in [0].
  const place = point === undefined ? '' : `[${point}]`;
  const name = `tyre${corner}.${field}${place}`;
  const colours = useLimitColours(name, row);
  return (
    <RunSheetField
      name={name}
      type="number"
      {...format}
      {...colours}
      tyrePressureShorthand
      hideUnits
      textAlign="center"
      placeholder={placeholder}
      hasChanged={hasChanged}
      aria-label={nameOf({ corner, point, row })}
      className={point === undefined ? 'w-full' : POINT}
    />
  );
}
