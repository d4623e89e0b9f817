import { firstLapTime } from '../../src/domain/time.ts';
import type { Fields } from '../store.ts';

/** Seconds, also those that a lap is only planned with; nothing for a lap without a time. */
export const timeOf = ({ tLapMax, tLapManual }: Fields): number | undefined => firstLapTime(tLapMax, tLapManual);
