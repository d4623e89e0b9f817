import type { LapSequenceForRunPlanVars } from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import { createLapTempId, type EditorLap } from '../../lap-sequence/lap-sequence.ts';

/** A saved lap sequence. */
export type LapTemplate = LapSequenceForRunPlanVars;

/** Its laps as laps of their own. */
export const lapsOfTemplate = ({ laps }: LapTemplate): EditorLap[] =>
  (laps ?? []).filter(notNullish).map(({ lapType, NLap }) => ({ tempId: createLapTempId(), lapType, NLap }));
