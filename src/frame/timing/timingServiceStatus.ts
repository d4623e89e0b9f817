/*
 * Turns the server's lists of active and failed configurations into one record by configuration
 * ID, and that record into a single state. Both steps are plain functions without React, so the
 * hook and the indicator can share them.
 */
import type { GetTimingServiceStatusQuery, TimingServiceStatusUpdatedSubscription } from '../../api/generated/types.ts';

type Status = NonNullable<GetTimingServiceStatusQuery['timingServiceStatus']>;
type Update = NonNullable<TimingServiceStatusUpdatedSubscription['timingServiceStatusUpdated']>;
/** Some of it comes with the first update only. */
type ActiveEntry = NonNullable<NonNullable<Status['activeConfigs']>[number]> &
  Partial<NonNullable<NonNullable<Update['activeConfigs']>[number]>>;
type FailedEntry = NonNullable<NonNullable<Status['failedConfigs']>[number]>;
export type ConfigStatus = (ActiveEntry & { failed: false }) | (FailedEntry & { failed: true });
type TimingStatus = Record<string, ConfigStatus>;

/** The first entry of each configuration; a failed one counts more than an active one. */
export function statusByConfig(status?: Status | null): TimingStatus | undefined {
  const byConfig: TimingStatus = {};
  // Failed ones must come first, since ??= below keeps the first entry of an ID: one that is in
  // both lists counts as failed.
  const entries: (ConfigStatus | undefined)[] = [
    ...(status?.failedConfigs ?? []).map((entry) => (entry ? { ...entry, failed: true as const } : undefined)),
    ...(status?.activeConfigs ?? []).map((entry) => (entry ? { ...entry, failed: false as const } : undefined)),
  ];
  for (const entry of entries) if (entry?.timingServiceConfigID) byConfig[entry.timingServiceConfigID] ??= entry;
  return Object.keys(byConfig).length > 0 ? byConfig : undefined;
}

type TimingState = 'RUNNING' | 'STOPPED' | 'ERROR';

export function timingState(status?: TimingStatus): TimingState {
  const configs = Object.values(status ?? {});
  const active = configs.filter(({ timingServiceConfig }) => timingServiceConfig?.active);
  if (active.some(({ failed }) => failed)) return 'ERROR';
  // One that is switched off is enough for 'STOPPED': with a on and b off, 1 of 2 is active. The
  // check for more than none keeps an empty record, 0 of 0, from counting as running.
  return active.length > 0 && active.length === configs.length ? 'RUNNING' : 'STOPPED';
}
