import { cn } from '../ui/cn.ts';

type LoadingTextProps = { classNames?: string; text?: string };

/** What a screen shows while it is being loaded; its dots light one after the other. */
export const LoadingText = ({ classNames, text = 'Loading' }: LoadingTextProps) => (
  <div role="status" data-testid="loading-text" className={cn(classNames)}>
    {text}
    {[100, 300, 500].map((delay) => (
      <span key={delay} className="animate-pulse" style={{ animationDuration: '1s', animationDelay: `${delay}ms` }}>
        .
      </span>
    ))}
  </div>
);
