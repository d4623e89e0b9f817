/*
 * Works out which lap types of a sequence lack an expected lap time or a fuel figure in both the
 * plan and the event, and words that as a short text with a tooltip. Each type gives at most one
 * line, and a sequence without such lines gives no result.
 */
import { uniq } from 'es-toolkit';
import { notNullish } from '../../../domain/guards.ts';
import type { LapTypeValues } from '../../../domain/lap-sequences.ts';
import type { EditorLap } from '../../lap-sequence/lap-sequence.ts';

type Values = LapTypeValues | null | undefined;

interface References {
  lapSequence: readonly EditorLap[];
  tLapExpected: Values;
  fuelRequired: Values;
  eventLapTimes: Values;
  eventFuelRequired: Values;
}

/** Lap types of a sequence for which neither the plan nor the event knows a lap time or the fuel. */
export function findMissingLapReferences(given: References): { text: string; tooltip: string } | undefined {
  // A lap without a type adds nothing, as `flatMap` drops the empty array.
  const types = uniq(given.lapSequence.flatMap(({ lapType }) => lapType ?? []));
  const lines = types.flatMap((type) => {
    // One source is enough: a type with a lap time from the event but none in the plan isn't
    // missing its time.
    const isMissing = (...values: Values[]) => !values.some((one) => notNullish(one?.[type]));
    const missing = [
      isMissing(given.tLapExpected, given.eventLapTimes) && 'tLapExpected',
      isMissing(given.fuelRequired, given.eventFuelRequired) && 'fuelRequired',
    ].filter(Boolean);
    return missing.length ? `${type}: ${missing.join(', ')}` : [];
  });
  if (!lines.length) return undefined;
  const hint = 'Please define consumption and laptimes in the runplan above.';
  return { text: 'Missing lap references', tooltip: [...lines, '', hint].join('\n') };
}
