import type { GetPersonTyreColorsQuery, GetPersonViewConfigQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';

/** m, and a colour as "#" and six digits */
export interface MileageColour {
  mileage: number;
  color: string;
}

export interface CompoundColour {
  text: string;
  color: string;
}

/** How the signed-in person wants tyres coloured in every grid. */
export interface TyreViewConfig {
  highlightTyreMileages: boolean;
  /** The lowest step is the colour of whatever is below the second. */
  tyreMileageColors: readonly MileageColour[];
  highlightTyreCompounds: boolean;
  tyreCompoundColors: readonly CompoundColour[];
}

const green = '#22c55e';
const amber = '#f59e0b';
const red = '#ef4444';

export const DEFAULT_MILEAGE_COLORS: readonly MileageColour[] = Object.freeze([
  { mileage: 0, color: green },
  { mileage: 15_000, color: amber },
  { mileage: 25_000, color: red },
]);

type Person<Answer extends { person: unknown }> = NonNullable<Answer['person']>;
type Thresholds = Person<GetPersonViewConfigQuery>['viewConfig'];
type Colours = Person<GetPersonTyreColorsQuery>['viewConfig'];

/** People who have not chosen colours since there were steps still have two thresholds. */
function stepsOfThresholds(config: Thresholds): readonly MileageColour[] {
  const yellow = config?.yellowTyreMileageThreshold;
  const redFrom = config?.redTyreMileageThreshold;
  if (typeof yellow !== 'number' && typeof redFrom !== 'number') return DEFAULT_MILEAGE_COLORS;
  const steps = [{ mileage: 0, color: green }];
  if (yellow && (!redFrom || yellow < redFrom)) steps.push({ mileage: yellow, color: amber });
  if (redFrom) steps.push({ mileage: redFrom, color: red });
  return steps;
}

export function tyreViewConfig(config?: Thresholds, colours?: Colours): TyreViewConfig {
  const steps = (colours?.tyreMileageColors ?? []).filter(notNullish);
  const compounds = (colours?.tyreCompoundColors ?? []).filter(notNullish);
  return {
    highlightTyreMileages: config?.highlightTyreMileages ?? false,
    tyreMileageColors: steps.length
      ? steps.map(({ mileage, color }) => ({ mileage: mileage ?? 0, color: color ?? '' }))
      : stepsOfThresholds(config ?? null),
    highlightTyreCompounds: colours?.highlightTyreCompounds ?? false,
    tyreCompoundColors: compounds.map(({ text, color }) => ({ text: text ?? '', color: color ?? '' })),
  };
}
