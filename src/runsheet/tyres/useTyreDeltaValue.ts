/*
 * Works out how one corner's pressure differs between the run sheet in the context and the one it
 * is compared with. Whether that difference is displayed is a separate matter: both runs have to
 * be there, the selection has to be the secondary one and the delta view has to be on.
 */
import type { Corner } from '../../domain/corners.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { formatSelectionDeltaDisplay } from '../../setup/blocks/delta-display.ts';
import { getPressureDelta, type TyrePressure } from './tyre-corners.ts';
import type { TyreFormat } from './tyre-formats.ts';

/** How a pressure compares with the other selection's run, where the analysis panels show two of them. */
export function useTyreDeltaValue(corner: Corner, field: TyrePressure, { typedUnit, limitDecimals }: TyreFormat) {
  const comparingScopes = useRunSheetContext(({ runSheet, compareRunSheet }) => !!runSheet && !!compareRunSheet);
  const delta = useRunSheetContext(({ runSheet, compareRunSheet }) =>
    runSheet && compareRunSheet ? getPressureDelta(runSheet, compareRunSheet, corner, field) : undefined,
  );
  const showsDeltas = useRunSheetContext((view) => view.selectionScope === 'secondary' && !!view.deltaViewOn);
  const isSecondaryDeltaView = comparingScopes && showsDeltas;
  // A delta of 0 counts as no difference, and so does undefined, which stands for a run that is
  // absent.
  const differs = !!delta;
  // Callers still learn here whether the runs can be compared and whether they differ, but get no
  // delta and no display text.
  if (!isSecondaryDeltaView) return { isSecondaryDeltaView, comparingScopes, differs, hasChanged: false };
  return {
    isSecondaryDeltaView,
    comparingScopes,
    differs,
    delta,
    ...formatSelectionDeltaDisplay(delta, typedUnit, { limitDecimals }),
  };
}
