/*
 * Draws a section with a heading, two unit selects, one card per corner and the wear history
 * below. The chosen units are held here and handed down, so the cards switch together. `isLeft`
 * tells a card in which direction its wear markers run.
 */
import { type Corner, corners, isLeft } from '../../domain/corners.ts';
import { cn } from '../../ui/cn.ts';
import { LatestTyreStatus, type NamedTyre } from './LatestTyreStatus.tsx';
import { TyreSetWearHistory } from './TyreSetWearHistory.tsx';
import { UnitSelect, useWearUnit, useWeightUnit, wearUnits, weightUnits } from './wear-units.tsx';

interface CurrentTyreStatusProps {
  title: string;
  /** The title's rank in the page. */
  as: 'h1' | 'h3';
  /**
   * A corner may be missing or null. The card treats both alike and says that no tyre is assigned.
   */
  tyres: Readonly<Partial<Record<Corner, NamedTyre | null>>>;
}

/** What was last measured on the four tyres of a set, and how they came there. */
export function CurrentTyreStatus({ title, as: Title, tyres }: CurrentTyreStatusProps) {
  const [lengthUnit, setLengthUnit] = useWearUnit();
  // Goes to the cards only, while the length unit is also used by the wear history.
  const [massUnit, setMassUnit] = useWeightUnit();
  return (
    <section className="flex min-w-0 flex-col gap-4">
      <header className="flex flex-wrap items-end gap-2">
        <Title className={cn('mr-auto font-semibold text-strong', Title === 'h1' && 'text-xl')}>{title}</Title>
        <UnitSelect label="Wear" units={wearUnits} value={lengthUnit} onChange={setLengthUnit} />
        <UnitSelect label="Weight" units={weightUnits} value={massUnit} onChange={setMassUnit} />
      </header>
      <div className="grid grid-cols-[minmax(0,1fr)] gap-2 lg:grid-cols-2">
        {corners.map((corner) => (
          <LatestTyreStatus
            key={corner}
            tyre={tyres[corner]}
            wearLR={isLeft(corner)}
            lengthUnit={lengthUnit}
            massUnit={massUnit}
          />
        ))}
      </div>
      <TyreSetWearHistory tyres={tyres} lengthUnit={lengthUnit} />
    </section>
  );
}
