/*
 * Counts the laps of a run by type or by flag and lists one number for each configured entry. The
 * entries keep the order given in the block, and each reads the laps from the run sheet context by
 * itself. The counting is a plain function, so it can be tested without rendering.
 */
import { isLapTypeGreen } from '../../domain/lap-types.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import type { Lap } from '../../runs/data/run-sheet.ts';
import { RunSheetBlockContainer } from './RunSheetBlockContainer.tsx';
import { type BlockOf, isOpenAtFirst } from './run-sheet-style.ts';

/** How many laps are of a type, or of a group of types. */
export function countLaps(laps: readonly (Pick<Lap, 'lapType'> | null)[], field: string | null): number {
  // Laps that are null or have no type drop out here and count for neither flag.
  const types = laps.map((lap) => lap?.lapType).filter((type) => !!type);
  if (field === 'NOTGREEN') return types.filter((type) => !isLapTypeGreen[type]).length;
  // A missing field means green: PUSH, PUSH, OUT, SAFETYCAR and an untyped lap give 3 here and 1
  // for NOTGREEN.
  if (!field || field === 'GREEN') return types.filter((type) => isLapTypeGreen[type]).length;
  return types.filter((type) => type === field).length;
}

export const LapTypeCountBlockView = ({ block }: { block: BlockOf<'LapTypeCountBlock'> }) => (
  <RunSheetBlockContainer title="Lap type count" defaultOpenState={isOpenAtFirst(block)}>
    <dl className="flex flex-wrap gap-x-4 gap-y-1 px-2 pb-2">
      {block.lapCountBlockFieldOrder?.map(
        (entry, place) => entry && <Count key={`${entry.field} ${place}`} field={entry.field} />,
      )}
    </dl>
  </RunSheetBlockContainer>
);

function Count({ field }: { field: string | null }) {
  // A dash means that there is no list of laps, while an empty list gives 0.
  const count = useRunSheetContext(({ runSheet }) => (runSheet?.laps ? countLaps(runSheet.laps, field) : '-'));
  return (
    <div className="flex items-center gap-1.5">
      <dt className="text-xs text-muted">{field}</dt>
      <dd className="font-medium text-strong">{count}</dd>
    </div>
  );
}
