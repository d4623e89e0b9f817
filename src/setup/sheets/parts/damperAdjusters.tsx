/*
 * Makes a table cell with one field of clicks for each adjuster of the damper specification chosen
 * at a corner.
 */
import { notNullish } from '../../../domain/guards.ts';
import { SetupSheetField } from '../../fields/SetupSheetField.tsx';
import { useChosenSpec } from '../../flex/specs/useChosenSpec.ts';
import type { Cell } from '../car.ts';

type Corner = 'frontLeft' | 'frontRight' | 'rearLeft' | 'rearRight';

/** How far each adjuster of the damper is open that is chosen at the corner. */
function DamperAdjusters({ corner }: { corner: Corner }) {
  const specification = useChosenSpec('damper', `${corner}.damper.specification`);
  return (
    <div className="flex gap-1">
      {specification?.damperAdjusters?.filter(notNullish).map(({ name }, index) => (
        <SetupSheetField
          key={`${specification.name} ${index}`}
          name={`${corner}.damper.adjusters[${index}].value`}
          type="number"
          unit="clicks"
          aria-label={`${corner} ${name}`}
          tooltip={name ?? undefined}
        />
      ))}
    </div>
  );
}

/**
 * Each call makes a new component type. Call it once while the sheet is described: called during
 * rendering, it would make React mount the fields anew each time.
 */
export const damperAdjusters = (corner: Corner): Cell => ({ View: () => <DamperAdjusters corner={corner} /> });
