interface Range {
  timeRangeStart?: string | null;
  timeRangeEnd?: string | null;
}

/** Is the setup of this time? One without a time of its own is of the time at which it was made. */
export function isSetupOfTime(
  { time, createdAt }: { time?: string | null; createdAt?: string | null },
  { timeRangeStart, timeRangeEnd }: Range,
): boolean {
  const at = time ?? createdAt ?? '';
  return (!timeRangeStart || at >= timeRangeStart) && (!timeRangeEnd || at <= timeRangeEnd);
}
