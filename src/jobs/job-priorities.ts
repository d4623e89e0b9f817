import { EnumJobPriority } from '../api/generated/enumerations/EnumJobPriority.ts';

type Priority = EnumJobPriority | null | undefined | '';

/** From the least to the most urgent, as people choose them. */
export const jobPriorityOptions = [
  { value: EnumJobPriority.PRIO5_NONE, label: 'None' },
  { value: EnumJobPriority.PRIO4_LOW, label: 'Low' },
  { value: EnumJobPriority.PRIO3_MEDIUM, label: 'Medium' },
  { value: EnumJobPriority.PRIO2_HIGH, label: 'High' },
  { value: EnumJobPriority.PRIO1_MAXIMUM, label: 'Maximum' },
] as const;

/** Older records carry the names without a number. */
const older = Object.fromEntries(jobPriorityOptions.map(({ value, label }) => [value, label.toUpperCase()])) as Partial<
  Record<EnumJobPriority, EnumJobPriority>
>;
const current = Object.fromEntries(Object.entries(older).map(([value, name]) => [name, value])) as typeof older;

/** A priority among those that are written today or, with `toOlder`, among the names that came before them. */
export function convertJobPriorityEnum(value: Priority, toOlder = false): EnumJobPriority {
  if (toOlder) return (value && (older[value] ?? (value in current ? value : undefined))) || EnumJobPriority.NONE;
  if (value?.includes('PRIO')) return value as EnumJobPriority;
  return (value && current[value]) || EnumJobPriority.PRIO5_NONE;
}

/** Issues have the same ten. */
export const convertIssuePriorityEnum = convertJobPriorityEnum;

const urgentFirst = jobPriorityOptions.map(({ value }) => value as EnumJobPriority).reverse();

/** 0 for the most urgent; what nobody knows counts as none. */
export function jobPriorityRank({ priority }: { priority?: Priority }): number {
  const rank = urgentFirst.indexOf(convertJobPriorityEnum(priority));
  return rank < 0 ? urgentFirst.length - 1 : rank;
}
