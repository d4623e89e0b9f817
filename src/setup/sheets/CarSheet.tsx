import type { Car } from './car.ts';
import { SheetBlock } from './SheetBlock.tsx';

/** The whole car: its corners where they are, and everything else between them. Beside another one they stand below. */
export const CarSheet = ({ car }: { car: Car }) => (
  <div className="@container space-y-1">
    {car.sheet.map((columns, row) => (
      <div
        key={row}
        className="grid grid-cols-1 items-start gap-1 [grid-auto-columns:minmax(0,1fr)] @min-[48rem]:grid-flow-col @min-[48rem]:grid-cols-none"
      >
        {columns.map((blocks, column) => (
          <div key={column} className="min-w-0 space-y-1">
            {blocks.map((block, index) =>
              'View' in block ? <block.View key={index} car={car} /> : <SheetBlock key={index} {...{ car, block }} />,
            )}
          </div>
        ))}
      </div>
    ))}
  </div>
);
