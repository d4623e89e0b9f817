import { timeStringFromSeconds } from '../../../domain/time.ts';
import { cn } from '../../../ui/cn.ts';

/** A length of time that should be more than nothing. */
export const formatSignedDuration = (seconds: number, testID?: string, className?: string) => (
  <span
    data-testid={testID}
    className={cn('block text-right whitespace-nowrap', seconds > 0 ? 'text-success' : 'text-error', className)}
  >
    {timeStringFromSeconds(seconds)}
  </span>
);
