/*
 * Holds the tables that lead from a priority to its text, number and colour. Colours are found
 * through the number, so an older name gets the same one as its numbered counterpart.
 */
import type { EnumIssuePriority } from '../api/generated/enumerations/EnumIssuePriority.ts';

/** What can be chosen, the most urgent first. */
export const priotityToText: Readonly<Partial<Record<EnumIssuePriority, string>>> = {
  PRIO1_MAXIMUM: '1 Critical showstopper',
  PRIO2_HIGH: '2 Potential showstopper',
  PRIO3_MEDIUM: '3 Fault to be addressed',
  PRIO4_LOW: '4 Improvement opportunity',
  PRIO5_NONE: '5 None',
};

/** Older issues carry the names without a number. */
export const prioritiesToNumbers: Readonly<Record<EnumIssuePriority, string>> = {
  PRIO1_MAXIMUM: '1',
  PRIO2_HIGH: '2',
  PRIO3_MEDIUM: '3',
  PRIO4_LOW: '4',
  PRIO5_NONE: '-',
  MAXIMUM: '1',
  HIGH: '2',
  MEDIUM: '3',
  LOW: '4',
  NONE: '-',
};

/**
 * MEDIUM and PRIO3_MEDIUM both lead to '3' and so to the same colour. There is no entry for '-',
 * which leaves PRIO5_NONE and NONE undefined.
 */
const colours: Record<string, string | undefined> = {
  1: 'var(--color-error)',
  2: 'var(--color-warning)',
  3: 'var(--color-warning-line)',
  4: 'var(--color-accent)',
};

/** Of the text. */
export const priorityColors = Object.fromEntries(
  Object.entries(prioritiesToNumbers).map(([priority, number]) => [priority, colours[number]]),
) as Readonly<Record<EnumIssuePriority, string | undefined>>;
