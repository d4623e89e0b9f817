/*
 * Lays out the engine blanking fields and two read-outs of engine temperature side by side in one
 * foldable block. The temperatures come from a small table, so another one needs only a new entry
 * there, and all of them share unit and decimals.
 */
import type { TypedUnit } from '../../domain/units.ts';
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';
import { Labelled } from '../../ui/Labelled.tsx';
import { lazily } from '../../ui/lazily.tsx';
import { RunSheetBlockContainer } from './RunSheetBlockContainer.tsx';
import type { BlockOf } from './run-sheet-style.ts';

/**
 * The `import()` sits inside a function, so loading this module doesn't yet request the fields'
 * own module.
 */
const EngineBlankingFields = lazily(
  () => import('../setup/EngineBlankingFields.tsx'),
  'EngineBlankingFields',
  <div className="h-10" />,
);

/**
 * Declared outside the component, so the fields get the same object at each render.
 */
const celsius: TypedUnit = { type: 'TEMPERATURE', unit: 'CELSIUS' };

/**
 * `name` serves as the React key and as the end of the field path, as in
 * `runKPI.TMotorOilLastFlyingLapAverage`, so it must be unique here.
 */
const temperatures = [
  { label: 'Oil Temp', name: 'TMotorOilLastFlyingLapAverage' },
  { label: 'Water Temp', name: 'TMotorCoolantLastFlyingLapAverage' },
];

/** How far the coolers are covered, and how warm the engine got with it. */
export const BlankingBlockView = ({ block }: { block: BlockOf<'BlankingBlock'> }) => (
  <RunSheetBlockContainer title="Blanking" defaultOpenState={block.defaultOpenState}>
    <div className="flex flex-wrap items-end gap-2 px-2 pb-2">
      <EngineBlankingFields />
      {temperatures.map(({ label, name }) => (
        <Labelled key={name} label={`${label}:`} className="w-24">
          <RunSheetField
            name={`runKPI.${name}`}
            groupPath="runKPI"
            typedUnit={celsius}
            limitDecimals={1}
            aria-label={label}
          />
        </Labelled>
      ))}
    </div>
  </RunSheetBlockContainer>
);
