const MINUTE = 60_000;

interface Times {
  tStart?: string | null;
  tEnd?: string | null;
}

/** Of whole minutes. What has no times has no hours. */
export function hoursOf({ tStart, tEnd }: Times): number {
  const minutes = Math.trunc((Date.parse(tEnd ?? '') - Date.parse(tStart ?? '')) / MINUTE);
  return (minutes || 0) / 60;
}

/** When hours end that begin with the key of their day: on a whole minute, or 1.33 would come back as 1.32. */
export const endOf = (dayKey: string, hours: number) =>
  new Date(Date.parse(dayKey) + Math.round(hours * 60) * MINUTE).toISOString();

export const hoursText = (hours: number) => hours.toFixed(2);
