import type { ComponentProps } from 'react';
import { type Corner, isLeft } from '../../domain/corners.ts';
import { TyreRow } from './TyreRow.tsx';
import { TyreValueCell } from './TyreValueCell.tsx';
import { treadPointsOf } from './tyre-formats.ts';
import type { TyreRowViewProps, TyreTableRow } from './tyre-rows.ts';

/** Keeps the points of the left tyre apart from those of the right one. */
const gapOf = (corner: Corner) => (isLeft(corner) ? 'border-r border-line pr-1' : 'pl-0.5');

/** The points over a tyre's width at which something is measured. */
const Points = ({ count, ...cell }: Omit<ComponentProps<typeof TyreValueCell>, 'point'> & { count: number }) => (
  <div className={`flex grow gap-px ${gapOf(cell.corner)}`}>
    {Array.from({ length: count }, (_, point) => (
      <TyreValueCell key={point} point={point} {...cell} />
    ))}
  </div>
);

export const SurfaceTemperatureRow = ({ row, formats }: TyreRowViewProps) => (
  <TyreRow label={row.label} className="col-span-2">
    {(corner) => <Points count={3} corner={corner} field="TTyreSurface" row={row} format={formats.temperature} />}
  </TyreRow>
);

/** Its values have no limits. */
const withoutColours = ({ highlightChanges, field }: TyreTableRow): TyreTableRow => ({
  highlightChanges,
  field,
  label: 'Tread Depth',
  backgroundColor: null,
  lowerLimit: null,
  upperLimit: null,
});

/** How many of the block's columns a row of two tyres needs, by the points of each. */
const spanOf = (points: number) =>
  ['col-span-1', 'col-span-2', 'col-span-3', 'col-span-4'][points >> 1] ?? 'col-span-full';

export function TreadDepthRow({ row, block, formats }: TyreRowViewProps) {
  const plainRow = withoutColours(row);
  const count = treadPointsOf(block);
  return (
    <TyreRow label="Tread Depth [mm]:" className={spanOf(count)}>
      {(corner) => <Points count={count} corner={corner} field="hTyreTread" row={plainRow} format={formats.tread} />}
    </TyreRow>
  );
}
