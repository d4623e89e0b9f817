/*
 * Draws a card with the tread depths and the weight last measured on one tyre. `latestStatus`
 * reduces the tyre's handlings to these values, and `Measured` shows them as read-only inputs or
 * as N/A. Without a tyre the card only says so.
 */
import { tyresOverviewPaths } from '../../frame/base/paths.ts';
import { PageLink } from '../../frame/PageLink.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { PlainValueInput, type PlainValueInputProps } from '../../ui/form/PlainValueInput.tsx';
import { HeaderCard } from '../../ui/HeaderCard.tsx';
import { wearMarkerNames } from '../wear-markers.ts';
import { latestStatus } from './handlings.ts';
import { useTyreHandlings } from './useTyreHandlings.ts';
import { depthField, type WearUnit, type WeightUnit } from './wear-units.tsx';

/**
 * The least that is needed to show a tyre: the id finds its handlings and its page, and stands in
 * for a missing or empty name.
 */
export interface NamedTyre {
  readonly _id: string;
  readonly name?: string | null;
}

interface LatestTyreStatusProps {
  tyre?: NamedTyre | null;
  /** The outer shoulder stands at the left, as on the left side of the car. */
  wearLR: boolean;
  lengthUnit: WearUnit;
  massUnit: WeightUnit;
}

/** What was last measured on one tyre. */
export function LatestTyreStatus({ tyre, wearLR, lengthUnit, massUnit }: LatestTyreStatusProps) {
  // Called before the early return, since React needs the same hooks in the same order at each
  // render. Without a tyre the id is undefined.
  const { depths, weight } = latestStatus(useTyreHandlings(tyre?._id));
  if (!tyre?._id)
    return (
      <HeaderCard className="min-h-20 justify-center text-muted italic">
        <span>No tyre assigned</span>
      </HeaderCard>
    );
  // Name and depth belong together by index, so they are paired before the order is turned. For
  // the right side the finished elements are reversed, not the names alone, which would put depths
  // under the wrong labels. Depths of 6, 5 and 0 show two numbers and N/A.
  const markers = wearMarkerNames.map((name, index) => (
    // Nobody measures a tread that is gone: a zero stands for a depth that was left out.
    <Measured key={name} label={name} value={depths[index] || null} {...depthField(lengthUnit)} />
  ));
  return (
    <HeaderCard className="gap-1">
      <PageLink
        to={tyresOverviewPaths.getIdPath({ id: tyre._id })}
        className="w-fit max-w-full truncate font-semibold text-strong"
      >
        {tyre.name || tyre._id}
      </PageLink>
      <div className="grid grid-cols-[repeat(5,minmax(0,1fr))_minmax(0,1.3fr)] gap-1">
        {wearLR ? markers : markers.toReversed()}
        <Measured label="Tyre Weight" value={weight} typedUnit={{ type: 'MASS', unit: massUnit }} limitDecimals={2} />
      </div>
    </HeaderCard>
  );
}

type MeasuredProps = Pick<PlainValueInputProps<number>, 'label' | 'typedUnit' | 'maxDecimals' | 'limitDecimals'> & {
  value?: number | null;
};

/**
 * Without `as const` the values would widen to string and no longer fit the literal types of the
 * inputs' props.
 */
const small = { size: 'sm', spacing: 'tight', textAlign: 'right' } as const;

/**
 * Tests for null and undefined only, so a weight of 0 is still shown as a number. Zero depths have
 * been turned into null before they get here.
 */
const Measured = ({ value, label, ...kind }: MeasuredProps) =>
  value === null || value === undefined ? (
    <PlainInput {...small} label={label} value="N/A" disabled />
  ) : (
    <PlainValueInput {...small} label={label} value={value} readOnly onChange={() => {}} {...kind} />
  );
