import type { Corner } from '../../domain/corners.ts';
import { TyreRow } from './TyreRow.tsx';
import { TyreValueCell } from './TyreValueCell.tsx';
import { treadPointsOf } from './tyre-formats.ts';
import type { TyreRowViewProps, TyreTableRow } from './tyre-rows.ts';

const pointsUpTo = (count: number) => Array.from({ length: count }, (_, point) => point);
const surfacePoints = pointsUpTo(3);

/** Keeps the points of the left tyre apart from those of the right one. */
const gapOf = (corner: Corner) => (corner.endsWith('L') ? 'border-r border-line pr-1' : 'pl-0.5');

export const SurfaceTemperatureRow = ({ row, formats }: TyreRowViewProps) => (
  <TyreRow label={row.label} className="col-span-2">
    {(corner) => (
      <div className={`flex grow gap-px ${gapOf(corner)}`}>
        {surfacePoints.map((point) => (
          <TyreValueCell
            key={point}
            corner={corner}
            field="TTyreSurface"
            point={point}
            row={row}
            format={formats.temperature}
          />
        ))}
      </div>
    )}
  </TyreRow>
);

/** Its values have no limits. */
const withoutColours = ({ highlightChanges, field }: TyreTableRow): TyreTableRow => ({
  ...{ highlightChanges, field, label: 'Tread Depth' },
  ...{ backgroundColor: null, lowerLimit: null, upperLimit: null },
});

/** How many of the block's columns a row of two tyres needs, by the points of each. */
const spanOf = (points: number) =>
  ['col-span-1', 'col-span-2', 'col-span-3', 'col-span-4'][points >> 1] ?? 'col-span-full';

export function TreadDepthRow({ row, block, formats }: TyreRowViewProps) {
  const plainRow = withoutColours(row);
  const points = pointsUpTo(treadPointsOf(block));
  return (
    <TyreRow label="Tread Depth [mm]:" className={spanOf(points.length)}>
      {(corner) => (
        <div className={`flex grow gap-px ${gapOf(corner)}`}>
          {points.map((point) => (
            <TyreValueCell
              key={point}
              corner={corner}
              field="hTyreTread"
              point={point}
              row={plainRow}
              format={formats.tread}
            />
          ))}
        </div>
      )}
    </TyreRow>
  );
}
