import type { GetRunSheetByIdQuery } from '../../api/generated/types.ts';

/** A run sheet as the screens have it, in SI units. */
export type RunSheet = NonNullable<GetRunSheetByIdQuery['runSheet']>;
export type Lap = NonNullable<NonNullable<RunSheet['laps']>[number]>;
