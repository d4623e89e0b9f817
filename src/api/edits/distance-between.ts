import type { Value } from './record-path.ts';

/** How far a car came by two readings, in metres; nothing while one is missing or the end lies before the start. */
export const distanceBetween = (start: Value, end: Value): number | null =>
  typeof start === 'number' && typeof end === 'number' && end >= start ? end - start : null;
