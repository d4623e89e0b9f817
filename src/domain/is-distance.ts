import { type Tracked, trackedFormat } from './tracked-value.ts';

const units: readonly string[] = ['KILOMETRES', 'METRES', 'MILES'];

/** Whether a tracked value is a way that was driven, which is never below zero. What has worn off, in mm, may be. */
export const isDistance = (tracked: Tracked): boolean => units.includes(trackedFormat(tracked).displayUnit);
