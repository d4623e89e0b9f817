/*
 * Draws a part's mileage from its usage tree, with controls above the plot. The tree, the
 * corrections and the server's current value go through mileageRuns, and the result goes through
 * mileagePlot together with the chosen basis, the two toggles and the predicted mileage. Both
 * steps are memoized, the second on the result of the first, so a click on a toggle redraws
 * without walking the tree again. The choices are local state and are gone once the component
 * unmounts.
 */
import { useMemo, useState } from 'react';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import type { PartForPartEditPageVars } from '../../api/generated/types.ts';
import { suffixForLength } from '../../domain/display-units.ts';
import { convertStringToNumber } from '../../domain/numbers.ts';
import { lengthFromSI } from '../../domain/si.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { Button } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { LazyTracePlot } from '../../ui/domain/LazyTracePlot.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { ChartColumn, ChartLine } from '../../ui/icons.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { type Basis, mileagePlot } from './mileage-plot.ts';
import { type Correction, mileageRuns } from './mileage-runs.ts';
import type { UsageGroup } from './usage-tree.ts';

interface PartMileagePlotProps {
  tree: readonly UsageGroup[];
  corrections: readonly Correction[];
  /** metres */
  now?: number | null;
  part: PartForPartEditPageVars;
  mileageUnit: TypedUnit;
}

/**
 * Shown by PartUsageTree when the part isn't used, and here when no run has both a date and a
 * mileage above 0.
 */
export const neverUsed = "Part wasn't used in any runs yet, or no RunDistance tracking records were created";

/** Will it last? The mileage of a part against its limits, with the next event on top. */
export function PartMileagePlot({ tree, corrections, now, part, mileageUnit }: PartMileagePlotProps) {
  // A unit that isn't a length falls back to kilometres, as the conversions below need a length
  // unit.
  const unit: EnumLengthUnit = mileageUnit.type === 'LENGTH' ? mileageUnit.unit : 'KILOMETRES';
  const [basis, setBasis] = useState<Basis>('EVENTS');
  const [hasBars, setBars] = useState(true);
  const [hasLine, setLine] = useState(true);
  const mileage = useMemo(() => mileageRuns(tree, corrections, now), [tree, corrections, now]);
  // Undefined until somebody types. An emptied field holds '' and doesn't bring the default back,
  // because ?? lets '' through.
  const [typed, setTyped] = useState<string>();
  // Before that, the mileage of the latest event stands in, converted from metres: 100000 m shows
  // as 100.00 in kilometres.
  const prediction = typed ?? lengthFromSI(mileage.latestEventMileage, unit).toFixed(2);
  // Already in the display unit, unlike the metres in mileage. Input that gives no number counts
  // as 0, which makes the predicted line flat.
  const predicted = convertStringToNumber(prediction, [suffixForLength(unit)]) || 0;
  const { plotData, config } = useMemo(
    () => mileagePlot(mileage, part, { basis, hasBars, hasLine, predicted, unit }),
    [mileage, part, basis, hasBars, hasLine, predicted, unit],
  );
  const toggle = { ghost: true, condensed: true } as const;
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center gap-2">
        <Button condensed onClick={() => setBasis(basis === 'EVENTS' ? 'RUNS' : 'EVENTS')}>
          XAxis Basis ({basis === 'EVENTS' ? 'Events' : 'Runs'})
        </Button>
        <Button
          {...toggle}
          icon={ChartColumn}
          aria-pressed={hasBars}
          className={cn(!hasBars && 'opacity-50')}
          onClick={() => setBars(!hasBars)}
        >
          Bar Plot
        </Button>
        <Button
          {...toggle}
          icon={ChartLine}
          aria-pressed={hasLine}
          className={cn(!hasLine && 'opacity-50')}
          onClick={() => setLine(!hasLine)}
        >
          Line Plot
        </Button>
        <PlainInput
          className="w-64"
          size="sm"
          spacing="tight"
          label="Predicted mileage"
          labelPosition="before"
          toolTipText="Enter a custom value here for predicted mileage"
          suffix={suffixForLength(unit)}
          value={prediction}
          onChange={setTyped}
        />
      </div>
      {mileage.runs.length ? (
        <div className="h-90">
          <LazyTracePlot
            plotData={plotData}
            config={config}
            noDataMessage="Select a plot type to display part mileage data"
          />
        </div>
      ) : (
        <WarningMessage text={neverUsed} />
      )}
    </div>
  );
}
