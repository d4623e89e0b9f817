import { RefreshCw } from '../ui/icons.ts';
import { useToolTip } from '../ui/useToolTip.tsx';
import { useOverviewLoadingIndicator } from './data/useOverviewLoadingIndicator.ts';

/** Says whether everything that the page shows has come. Last in its row, so that its words move nothing that is used. */
export function LoadingState({ dataIsLoading }: { dataIsLoading: boolean }) {
  const { isLoading, label } = useOverviewLoadingIndicator(dataIsLoading);
  const text = isLoading ? label || 'Loading' : 'Finished loading';
  const { anchor, toolTip } = useToolTip({ content: text, place: 'right' });
  return (
    <div role="status" className="order-last flex items-center gap-1 whitespace-nowrap text-warning">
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
      {isLoading ? label : <span className="sr-only">{text}</span>}
      {toolTip}
    </div>
  );
}
