/*
 * Draws a foldable grid with one wear plot for each corner of the car. The cards follow the order
 * of corners, which decides where each stands once the grid has two columns. Each card loads the
 * handlings of its own tyre, and the unit is shared by all.
 */
import { type Corner, corners, isLeft } from '../../domain/corners.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { FoldButton } from '../../ui/FoldButton.tsx';
import { HeaderCard } from '../../ui/HeaderCard.tsx';
import type { NamedTyre } from './LatestTyreStatus.tsx';
import { TyreWearPlot } from './TyreWearPlot.tsx';
import { useTyreHandlings } from './useTyreHandlings.ts';
import type { WearUnit } from './wear-units.tsx';

interface TyreSetWearHistoryProps {
  /**
   * A corner that is missing and one that is null are treated alike: the card stays in the grid
   * with "-" as its title, so the others keep their places.
   */
  tyres: Readonly<Partial<Record<Corner, NamedTyre | null>>>;
  lengthUnit: WearUnit;
}

/** How the tread of a set's tyres went down, each in the place where it stands on the car. */
export function TyreSetWearHistory({ tyres, lengthUnit }: TyreSetWearHistoryProps) {
  // The key names no tyre set, so folding the section for one set folds it for the others too.
  const [isOpen, setOpen] = useLocalStorage('tyreSet.wearHistoryOpen', true);
  return (
    <section className="flex min-w-0 flex-col gap-2">
      <h2 className="font-semibold text-strong">
        <FoldButton isOpen={isOpen} setOpen={setOpen}>
          Wear History
        </FoldButton>
      </h2>
      {isOpen && (
        <div className="grid grid-cols-[minmax(0,1fr)] gap-2 lg:grid-cols-2">
          {corners.map((corner) => (
            <TyreWearHistoryCard key={corner} tyre={tyres[corner]} wearLR={isLeft(corner)} lengthUnit={lengthUnit} />
          ))}
        </div>
      )}
    </section>
  );
}

interface TyreWearHistoryCardProps {
  tyre?: NamedTyre | null;
  wearLR: boolean;
  lengthUnit: WearUnit;
}

/**
 * A component of its own because it calls a hook: every corner then has its own call, also one
 * without a tyre, which passes undefined as the id. Where a tyre is assigned, the undefined
 * noDataMessage lets the plot use its default text.
 */
function TyreWearHistoryCard({ tyre, wearLR, lengthUnit }: TyreWearHistoryCardProps) {
  return (
    <HeaderCard className="min-w-0 gap-1">
      <h3 className="truncate font-medium text-strong">{tyre ? tyre.name || tyre._id : '-'}</h3>
      <div className="h-64">
        <TyreWearPlot
          handlings={useTyreHandlings(tyre?._id)}
          lengthUnit={lengthUnit}
          wearLR={wearLR}
          noDataMessage={tyre ? undefined : 'No tyre assigned'}
        />
      </div>
    </HeaderCard>
  );
}
