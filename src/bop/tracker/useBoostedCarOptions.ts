import { ownOptions } from '../../ui/form/ownOptions.ts';
import { boostedCars } from './boost-table.ts';
import { useBoostSessions } from './useBopSessions.ts';

/** The cars whose boost the chosen sessions limit, for a select */
export function useBoostedCarOptions() {
  const { data, isLoading } = useBoostSessions();
  const names = boostedCars(data?.sessions).map(({ bopName }) => bopName);
  return { options: ownOptions(names.sort()), loading: isLoading };
}
