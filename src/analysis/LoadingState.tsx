import { cn } from '../ui/cn.ts';
import { RefreshCw } from '../ui/icons.ts';
import { useToolTip } from '../ui/useToolTip.tsx';

interface LoadingStateProps {
  isLoading: boolean;
  /** What is loading, in words that keep their room, so that they move nothing in the row. Small windows have none for them. */
  label?: string;
}

/** Says whether everything that the page shows has come. */
export function LoadingState({ isLoading, label }: LoadingStateProps) {
  const hasWords = label !== undefined;
  const text = isLoading ? label || 'Loading' : 'Finished loading';
  const { anchor, toolTip } = useToolTip({ content: text, place: 'right' });
  return (
    <div
      role="status"
      className={cn('order-last flex items-center gap-1 whitespace-nowrap text-warning', hasWords && 'lg:w-41')}
    >
      <span className="relative flex size-6 items-center justify-center" {...anchor}>
        {isLoading ? (
          <RefreshCw size={16} className="animate-spin" aria-hidden />
        ) : (
          <>
            <span className="size-3 rounded-full bg-success" />
            <span className="absolute size-3 animate-[ping_1s_ease-out_1_forwards] rounded-full bg-success" />
          </>
        )}
      </span>
      <span className={hasWords && isLoading ? 'max-lg:sr-only' : 'sr-only'}>{text}</span>
      {toolTip}
    </div>
  );
}
