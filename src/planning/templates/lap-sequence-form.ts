import type { UseFormReturn } from 'react-hook-form';
import type { LapSequenceVars } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { type EditorLap, toLapSequenceInput } from '../lap-sequence/lap-sequence.ts';

/** The list's key in the cache. */
export const LAP_SEQUENCES = 'GetLapSequenceListForTemplatePageQuery';
/** The queries that show a template: the list, and the planner, which offers all of them. */
export const showTemplates = [LAP_SEQUENCES, 'GetRunPlannerWithSessionEventData'] as const;

export interface LapSequenceValues {
  name: string;
  raceSeriesID: string | null;
  laps: readonly EditorLap[];
}
export type LapSequenceForm = UseFormReturn<LapSequenceValues>;

export const emptyValues: LapSequenceValues = { name: '', raceSeriesID: null, laps: [] };

export const valuesOf = ({ name, raceSeriesID, laps }: LapSequenceVars): LapSequenceValues => ({
  name: name ?? '',
  raceSeriesID: raceSeriesID ?? null,
  laps: (laps ?? []).filter(notNullish).map(({ lapType, NLap }, index) => ({
    tempId: `temp-${index}`,
    lapType: lapType ?? 'OUT',
    NLap: NLap ?? index + 1,
  })),
});

/** As two people's versions compare: a lap is what its type says, wherever it stands and whatever a list knows it by. */
export const comparable = ({ laps, ...values }: LapSequenceValues): LapSequenceValues => ({
  ...values,
  laps: laps.map(({ lapType }) => ({ lapType })),
});

export const toRecord = ({ name, raceSeriesID, laps }: LapSequenceValues) => ({
  name,
  laps: toLapSequenceInput(laps),
  raceSeriesID,
});
