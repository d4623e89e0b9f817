/*
 * Draws the fuel block of a run sheet in one of two forms, chosen by its energy type. Both share
 * the frame and `Consumptions`, which gathers the track layouts and lap types from the session and
 * passes them to the tables. They differ in the kinds of consumption they ask for and in the
 * sections that follow.
 */
import { type ReactNode, useMemo } from 'react';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useLapTypeConfig } from '../../runs/lap-types/useLapTypeConfig.ts';
import { Pencil } from '../../ui/icons.ts';
import { EventLink } from '../blocks/EventLink.tsx';
import type { BlockOf } from '../blocks/run-sheet-style.ts';
import { BlockSettingsButton } from './BlockSettingsButton.tsx';
import { ConsumptionComparison } from './ConsumptionComparison.tsx';
import { type ConsumptionKind, layoutsOfTrack } from './consumptions.ts';
import { energyTypeOf } from './energy-type.ts';
import { FuelHandlingSection } from './FuelHandlingSection.tsx';
import { LayoutConsumptionsTable } from './LayoutConsumptionsTable.tsx';
import { MaxLapsTable } from './MaxLapsTable.tsx';
import { RunStartEnergyFields } from './RunStartEnergyFields.tsx';

interface FuelBlockProps {
  block: BlockOf<'FuelBlock'>;
}

/**
 * Whatever isn't electric is drawn as combustion.
 */
export const FuelBlockView = ({ block }: FuelBlockProps) =>
  energyTypeOf(block) === 'ELECTRIC' ? <ElectricEnergyBlock block={block} /> : <CombustionFuelBlock block={block} />;

const CombustionFuelBlock = ({ block }: FuelBlockProps) => (
  <Frame title="Fuel" block={block}>
    <Consumptions block={block} kinds={fuel} />
    <FuelHandlingSection showDensity={!!block.showFuelDensityInput} />
    {block.showExtendedConsumptionFields && <ConsumptionComparison />}
  </Frame>
);

/**
 * Ignores the switches for density and extended consumption, even where an older block has them
 * set. The settings dialog doesn't offer them for this type either.
 */
const ElectricEnergyBlock = ({ block }: FuelBlockProps) => (
  <Frame title="Energy" block={block}>
    <Consumptions block={block} kinds={chargeAndEnergy} />
    <RunStartEnergyFields />
  </Frame>
);

const fuel: ConsumptionKind[] = ['fuelRequired'];
/**
 * The order counts: `LapTypeRows` puts the layout's name and its buttons beside the first kind.
 * With more than one kind, each row also gets a label, which the single fuel kind goes without.
 */
const chargeAndEnergy: ConsumptionKind[] = ['SoCRequired', 'energyRequired'];

function Consumptions({ block, kinds }: FuelBlockProps & { kinds: ConsumptionKind[] }) {
  const trackLayouts = useRunSheetContext(({ session }) => session?.event?.trackLayouts);
  // Null as long as any link from the session to the race series is missing.
  const raceSeriesID = useRunSheetContext(({ session }) => session?.event?.season?.raceSeries?._id) ?? null;
  const { lapTypeConfig } = useLapTypeConfig(raceSeriesID);
  // Worked out again only when the event's layouts change, not on every redraw.
  const layouts = useMemo(() => layoutsOfTrack(trackLayouts), [trackLayouts]);
  // Both tables get the same layouts, kinds and lap types, so their rows and columns correspond.
  // Without layouts the first table is left out.
  const table = { lapTypeConfig, layouts, kinds };
  return (
    <>
      {layouts.length > 0 && <LayoutConsumptionsTable {...table} />}
      {block.showMaxLapsPerConsumptionFields && <MaxLapsTable {...table} />}
    </>
  );
}

/** Has no fold: what the car needs must always be in sight. */
const Frame = ({ title, block, children }: FuelBlockProps & { title: string; children: ReactNode }) => (
  <section className="@container grow bg-surface px-2 pb-2">
    <header className="flex h-6 items-center gap-1 text-xs font-semibold text-strong">
      <h3>{title}</h3>
      <EventLink icon={Pencil} label="Edit the settings in the event" hasToolTip />
      <span className="ml-auto">
        <BlockSettingsButton block={block} />
      </span>
    </header>
    <div className="flex flex-wrap gap-x-6 gap-y-2">{children}</div>
  </section>
);
