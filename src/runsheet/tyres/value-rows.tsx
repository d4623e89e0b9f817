/*
 * Builds the rows that show one tyre value for each corner. Each row hands `TyreRow` a function
 * from corner to cell, and the cell gets the field, the row's limits and the number format. Two of
 * the rows come from factories that fix the field, while the target pressure has a component of
 * its own because its placeholder needs a hook.
 */
import type { ComponentType } from 'react';
import { ReadTargetPressureButton } from './ReadPressureButtons.tsx';
import { TyreRow } from './TyreRow.tsx';
import { TyrePressureCell, TyreValueCell } from './TyreValueCell.tsx';
import type { RunTyre, TyrePressure } from './tyre-corners.ts';
import { useTyreEventDefaults } from './tyre-event-defaults.ts';
import type { TyreRowViewProps } from './tyre-rows.ts';

/** A row of pressures; `Actions` fill them in. */
export const pressureRow = (field: TyrePressure, Actions?: ComponentType) =>
  function PressureRow({ row, formats }: TyreRowViewProps) {
    return (
      <TyreRow label={row.label} buttons={Actions && <Actions />}>
        {(corner) => <TyrePressureCell corner={corner} field={field} row={row} format={formats.pressure} />}
      </TyreRow>
    );
  };

/** Where no target is typed, the event's shows. */
export function TargetPressureRow({ row, formats }: TyreRowViewProps) {
  // The hook runs once for the row, and the function it returns is then asked for each corner.
  const { getTargetPressureByCorner } = useTyreEventDefaults();
  return (
    <TyreRow label={row.label} buttons={<ReadTargetPressureButton />}>
      {(corner) => (
        <TyrePressureCell
          corner={corner}
          field="pTyreTarget"
          row={row}
          format={formats.pressure}
          placeholder={getTargetPressureByCorner(corner)}
        />
      )}
    </TyreRow>
  );
}

/**
 * The type admits only fields of a tyre that begin with `TTyre`, so `pTyreTarget` doesn't compile
 * here. Call it outside of rendering: each call makes a new component type, which React would
 * mount afresh.
 */
export const temperatureRow = (field: Extract<keyof RunTyre, `TTyre${string}`>) =>
  function TemperatureRow({ row, formats }: TyreRowViewProps) {
    return (
      <TyreRow label={row.label}>
        {(corner) => <TyreValueCell corner={corner} field={field} row={row} format={formats.temperature} />}
      </TyreRow>
    );
  };
