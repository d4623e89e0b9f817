import type { EnumTrackingItemOperator } from '../../api/generated/enumerations/EnumTrackingItemOperator.ts';

interface LimitedItem {
  operator: EnumTrackingItemOperator | null;
  warningValue: number | null;
  criticalValue: number | null;
}

const isBeyond: Record<EnumTrackingItemOperator, (value: number, limit: number) => boolean> = {
  GREATER_THAN: (value, limit) => value > limit,
  GREATER_THAN_OR_EQUAL: (value, limit) => value >= limit,
  EQUAL: (value, limit) => value === limit,
  LESS_THAN: (value, limit) => value < limit,
  LESS_THAN_OR_EQUAL: (value, limit) => value <= limit,
};

/**
 * The text of one measured value of several, such as the thickness at one place. Its limits are the plain ones, and each
 * counts by itself; one that is 0 or missing isn't set.
 */
export function arrayElementColour(item: LimitedItem, value: number | null | undefined): string | undefined {
  const { operator, warningValue, criticalValue } = item;
  if (!operator || value === null || value === undefined) return undefined;
  if (criticalValue && isBeyond[operator](value, criticalValue)) return 'text-error font-semibold';
  return warningValue && isBeyond[operator](value, warningValue) ? 'text-warning font-semibold' : undefined;
}
