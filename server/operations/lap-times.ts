import type { Fields } from '../store.ts';

const NOT_TIMED = ['FCY', 'IN', 'OUT', 'OUTIN', 'PITLANE', 'SAFETYCAR', 'TOGRID', 'TOPADDOCK', 'TOPITS', 'UNFINISHED'];

/** A lap of such a type has no time that compares with others. */
export const isTimed = ({ lapType }: Fields) => !NOT_TIMED.includes(lapType);
/** What timing services send for a lap without a time. */
const NO_TIME = 999;
/** Seconds; nothing for a lap without a time. */
export const timeOf = ({ tLapMax, tLapManual }: Fields): number | undefined =>
  [tLapMax, tLapManual].find((time) => time != null && time !== NO_TIME);

/** When a service saw the end of a lap. */
export const seenAt = ({ tDay, data }: Fields): string | undefined =>
  tDay ?? data?.find((entry: Fields) => entry.tDay)?.tDay;
