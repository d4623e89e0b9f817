import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { getTyreLimitBackgroundColour, getTyreLimitTextColour, type LimitedRow } from './tyre-corners.ts';

/** The colours that a row gives to a value, or to what the run sheet has at a path. */
export const useLimitColours = (value: number | string, row: LimitedRow) => ({
  backgroundColour: useRunSheetContext(({ runSheet }) => getTyreLimitBackgroundColour(value, runSheet, row)),
  textColour: useRunSheetContext(({ runSheet }) => getTyreLimitTextColour(value, runSheet, row)),
});
