import { useIsFetching } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

const labels = { runs: 'Loading runs…', tracking: 'Loading tracking…', calculations: 'Loading calculations…' };

/** Milliseconds that the last label stays, so that it doesn't flicker between two requests. */
const LINGER = 400;

/** What an analysis page is loading, given whether it is loading runs. */
export function useOverviewLoadingIndicator(dataIsLoading: boolean) {
  const isTracking = useIsFetching({ queryKey: ['GetPartTrackingForSetupOverviewTable'] }) > 0;
  const isCalculating = useIsFetching({ queryKey: ['GetAllCalculationsByIds'] }) > 0;
  const wanted = dataIsLoading ? 'runs' : isTracking ? 'tracking' : isCalculating ? 'calculations' : undefined;
  const [shown, setShown] = useState<keyof typeof labels | undefined>(wanted);
  if (wanted && wanted !== shown) setShown(wanted);
  useEffect(() => {
    if (wanted) return;
    const timer = setTimeout(() => setShown(undefined), LINGER);
    return () => clearTimeout(timer);
  }, [wanted]);
  const label = wanted ?? shown;
  return { isLoading: !!label, label: label ? labels[label] : '' };
}
