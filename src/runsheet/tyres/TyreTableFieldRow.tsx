/*
 * Chooses the component for a tyre row by its field and passes the other props on to it. The table
 * is typed over the whole enumeration, so the type checker asks for an entry when a kind is added.
 * The pressure and temperature rows are made here once, while the module loads: made during a
 * render, they would be new component types each time, and React would remount their fields and
 * drop what is being typed.
 */
import type { ComponentType } from 'react';
import type { EnumTyreTableField } from '../../api/generated/enumerations/EnumTyreTableField.ts';
import { SurfaceTemperatureRow, TreadDepthRow } from './list-rows.tsx';
import { RunTyreSelection } from './RunTyreSelection.tsx';
import { MinimumPressureRow, PreRunMileageRow, PressureBuildRow, TyreStaggerRow } from './read-only-rows.tsx';
import { StartPressureActions } from './StartPressureActions.tsx';
import { TyreSetRow } from './TyreSetRow.tsx';
import { TyreWearRow } from './TyreWearRow.tsx';
import type { TyreRowViewProps } from './tyre-rows.ts';
import { pressureRow, TargetPressureRow, temperatureRow } from './value-rows.tsx';

/**
 * Takes the place of the reference kinds, which may still stand in a block's configuration; it
 * uses none of the row's props.
 */
const Deprecated = () => <p className="text-muted">Deprecated. Please use pressure calculation </p>;

/** What shows each kind of row. */
const views: Record<EnumTyreTableField, ComponentType<TyreRowViewProps>> = {
  H_TYRE_TREAD: TreadDepthRow,
  H_TYRE_WEAR: TyreWearRow,
  P_TYRE: pressureRow('pTyre'),
  P_TYRE_BUILD: PressureBuildRow,
  P_TYRE_MINIMUM: MinimumPressureRow,
  P_TYRE_POST_RUN: pressureRow('pTyrePostRun'),
  P_TYRE_POST_RUN_BLEED: pressureRow('pTyrePostRunBleed'),
  P_TYRE_PRE_RUN_BLEED: pressureRow('pTyrePreRunBleed'),
  P_TYRE_REFERENCE: Deprecated,
  P_TYRE_SET_DOWN: pressureRow('pTyreSetDown'),
  P_TYRE_START_RUN: pressureRow('pTyreStartRun', StartPressureActions),
  P_TYRE_TARGET: TargetPressureRow,
  PRE_RUN_MILEAGE: PreRunMileageRow,
  T_AIR_REFERENCE: Deprecated,
  T_TRACK_REFERENCE: Deprecated,
  T_TYRE: temperatureRow('TTyre'),
  T_TYRE_PARC_FERME_EXPECTED: temperatureRow('TTyreParcFermeExpected'),
  T_TYRE_POST_RUN: temperatureRow('TTyrePostRun'),
  T_TYRE_POST_RUN_BLEED: temperatureRow('TTyrePostRunBleed'),
  T_TYRE_REFERENCE: Deprecated,
  T_TYRE_SET_DOWN: temperatureRow('TTyreSetdown'),
  T_TYRE_SURFACE: SurfaceTemperatureRow,
  TYRE_SELECTOR: RunTyreSelection,
  TYRE_SET_SELECTOR: TyreSetRow,
  TYRE_STAGGER: TyreStaggerRow,
};

/** One row of the block; nothing for a kind that a newer server may know. */
export function TyreTableFieldRow({ field, ...props }: TyreRowViewProps & { field: EnumTyreTableField }) {
  // The cast brings back the undefined that the table's type rules out. React would throw on an
  // undefined component, so the check below has to stay.
  const View = views[field] as ComponentType<TyreRowViewProps> | undefined;
  return View && <View {...props} />;
}
