import { cn } from '../../ui/cn.ts';
import { showCutText } from '../../ui/showCutText.ts';
import type { Car } from './car.ts';
import { SheetBlock } from './SheetBlock.tsx';

/** Where there is room for two columns of three, one has a line of its own: below the corners what is between them. */
const whole = '@min-[40rem]:@max-[60rem]:col-span-2 @min-[40rem]:@max-[60rem]:not-first:order-last';

/** The whole car: its corners where they are, and everything else between them. Beside another one they stand below. */
export const CarSheet = ({ car }: { car: Car }) => (
  <div className="@container space-y-1" onPointerOver={showCutText}>
    {car.sheet.map((columns, row) => (
      <div
        key={row}
        className="grid grid-cols-1 items-start gap-1 [grid-auto-columns:minmax(0,1fr)] @min-[40rem]:grid-cols-2 @min-[60rem]:grid-flow-col @min-[60rem]:grid-cols-none"
      >
        {columns.map((blocks, column) => (
          <div
            key={column}
            className={cn('min-w-0 space-y-1', columns.length % 2 === 1 && column === (row === 0 ? 1 : 0) && whole)}
          >
            {blocks.map((block, index) =>
              'View' in block ? (
                <block.View key={index} car={car} />
              ) : (
                <SheetBlock key={index} car={car} block={block} />
              ),
            )}
          </div>
        ))}
      </div>
    ))}
  </div>
);
