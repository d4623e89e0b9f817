import { cn } from '../ui/cn.ts';
import { LoadingDots } from '../ui/LoadingDots.tsx';

type LoadingTextProps = { classNames?: string; text?: string };

/** What a screen shows while it is being loaded. */
export const LoadingText = ({ classNames, text = 'Loading' }: LoadingTextProps) => (
  <div role="status" data-testid="loading-text" className={cn(classNames)}>
    {text}
    <LoadingDots />
  </div>
);
