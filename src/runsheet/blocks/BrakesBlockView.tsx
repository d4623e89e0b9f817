/*
 * Shows the brake temperatures taken before and after a run, each set as a grid of four columns by
 * two axles. One column table drives both the headings and the fields, which keeps them aligned.
 * The block's settings decide which of the two sets appear and in what unit.
 */
import type { EnumTemperatureUnit } from '../../api/generated/enumerations/EnumTemperatureUnit.ts';
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';
import { RunSheetBlockContainer } from './RunSheetBlockContainer.tsx';
import type { BlockOf } from './run-sheet-style.ts';

/** As one looks down on the car, front above rear. */
const columns = [
  { label: 'CALLIPER', side: 'L', field: 'TCalliper' },
  { label: 'DISK', side: 'L', field: 'TDisk' },
  { label: 'DISK', side: 'R', field: 'TDisk' },
  { label: 'CALLIPER', side: 'R', field: 'TCalliper' },
] as const;

/**
 * With both settings off the block still shows its title, above an empty body.
 */
export const BrakesBlockView = ({ block }: { block: BlockOf<'BrakesBlock'> }) => (
  <RunSheetBlockContainer title="Brakes" defaultOpenState={block.defaultOpenState}>
    <div className="flex flex-wrap gap-x-6 gap-y-2 px-2 pb-2">
      {block.showPreRunBrakeTemps && <BrakeTemperatures when="Pre" unit={block.temperatureUnit} />}
      {block.showPostRunBrakeTemps && <BrakeTemperatures when="Post" unit={block.temperatureUnit} />}
    </div>
  </RunSheetBlockContainer>
);

/**
 * The four headings and then the four fields of each axle flow into the grid in this order, front
 * before rear; nothing else assigns them to a row. A null unit falls back to Celsius.
 */
function BrakeTemperatures({ when, unit }: { when: 'Pre' | 'Post'; unit: EnumTemperatureUnit | null }) {
  const title = `${when} Run Brake Temps:`;
  return (
    <fieldset className="min-w-60 flex-1">
      <legend className="text-xs font-medium text-strong">{title}</legend>
      <div className="grid grid-cols-4 gap-x-1 gap-y-0.5">
        {columns.map(({ label, side }) => (
          <span key={label + side} className="text-center text-2xs text-muted">
            {label}
          </span>
        ))}
        {['F', 'R'].flatMap((axle) =>
          columns.map(({ label, side, field }) => {
            // Pre, F and L give `brakePreRunMeasurementsFL`, and its calliper field is
            // `brakePreRunMeasurementsFL.TCalliper`. The name is assembled from text, so the
            // compiler won't notice when a part of it is renamed.
            const group = `brake${when}RunMeasurements${axle}${side}`;
            return (
              <RunSheetField
                key={group + field}
                name={`${group}.${field}`}
                groupPath={group}
                typedUnit={{ type: 'TEMPERATURE', unit: unit ?? 'CELSIUS' }}
                limitDecimals={1}
                aria-label={`${title} ${label} ${axle}${side}`}
              />
            );
          }),
        )}
      </div>
    </fieldset>
  );
}
