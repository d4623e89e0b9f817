import type { GetAllSpecificationsQuery } from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import { millisecondsOf } from '../../../domain/zones.ts';

type Listed = NonNullable<NonNullable<GetAllSpecificationsQuery['specifications']>['items']>[number];
type ChassisSpecEntry = Extract<NonNullable<Listed>, { iterations: unknown }>;
export type ChassisVersion = NonNullable<NonNullable<ChassisSpecEntry['iterations']>[number]>;

const TWO_DAYS = 2 * 86_400_000;

/** Milliseconds. An empty date was stored as the first moment of 1970, which is still 1969 in some places. */
export function releaseTime({ releaseDate }: ChassisVersion): number | undefined {
  const time = millisecondsOf(releaseDate);
  return Number.isNaN(time) || Math.abs(time) < TWO_DAYS ? undefined : time;
}

export const isReleased = (version: ChassisVersion) => releaseTime(version) !== undefined || !!version.released;

/** The latest release first, and what isn't released last. */
export const versionsOf = (spec: ChassisSpecEntry | undefined): ChassisVersion[] =>
  (spec?.iterations ?? []).filter(notNullish).sort((a, b) => (releaseTime(b) ?? 0) - (releaseTime(a) ?? 0));
