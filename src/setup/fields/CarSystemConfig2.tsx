import { sortBy } from 'es-toolkit';
import { CarComponentTitle, CarComponentWrapper } from '../CarComponent.tsx';
import type { System, SystemsGrid } from '../sheets/options/systems.ts';
import { SetupSheetField } from './SetupSheetField.tsx';

/** Rows of one, two, three, four or six systems share them evenly. */
const COLUMNS = 12;

/** Where each system stands, in the order in which Tab goes through them: one side of the wheel after the other. */
const placedSystems = (grid: SystemsGrid) =>
  sortBy(
    grid.flatMap((row, line) =>
      (row ?? []).flatMap((system, place, { length }) => {
        const width = COLUMNS / length;
        const gridArea = `${line + 1} / ${place * width + 1} / auto / span ${width}`;
        return system?.name ? [{ system, gridArea }] : [];
      }),
    ),
    [({ system }) => system.tabIndex ?? 0],
  );

/** The settings of a car's systems, laid out as on its steering wheel. */
export const CarSystemConfig2 = ({ systemOptions }: { systemOptions: SystemsGrid }) => (
  <CarComponentWrapper>
    <CarComponentTitle>Systems</CarComponentTitle>
    {systemOptions.length ? (
      <div className="grid gap-x-1 gap-y-0.5 p-1" style={{ gridTemplateColumns: `repeat(${COLUMNS}, minmax(0, 1fr))` }}>
        {placedSystems(systemOptions).map(({ system, gridArea }) => (
          <div key={system.name} className="flex min-w-0 items-center gap-1" style={{ gridArea }}>
            <SystemField {...system} />
          </div>
        ))}
      </div>
    ) : (
      <p className="p-2 text-xs text-muted italic">No systems fields defined for this chassis.</p>
    )}
  </CarComponentWrapper>
);

const SystemField = ({ name, desc, color }: System) => (
  <>
    <span
      className="w-10 shrink-0 truncate border-l-2 border-line pl-1 text-xs text-muted"
      style={{ borderColor: color }}
    >
      {name}
    </span>
    <SetupSheetField name={`systemsConfigValues.${name}`} aria-label={name} className="flex-1" />
    {desc && <span className="truncate text-xs text-muted">{desc}</span>}
  </>
);
