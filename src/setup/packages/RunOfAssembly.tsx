import { useQuery } from '@tanstack/react-query';
import { readableDayCommaTime } from '../../domain/time.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { carOfAssembly, carsOfAssemblies } from './carOfAssembly.ts';

interface RunOfAssemblyProps {
  id: string;
  what: 'run' | 'event' | 'date';
}

/**
 * What tells an assembly from the others of its car, which all have its name. It may have been given up since: by its setup
 * for another one, or with this by the run.
 */
export function RunOfAssembly({ id, what }: RunOfAssemblyProps) {
  useClock();
  const { data } = useQuery({ queryKey: [carsOfAssemblies, id], queryFn: () => carOfAssembly(id) });
  const setup = data?.carSetup;
  const run = setup?.runSheet;
  if (!run || setup?.chassisAssemblyID !== id || run.setupID !== setup._id) return data === undefined ? null : '-';
  const { session, startTime, NRun } = run;
  if (what === 'run') return `${session?.shortName ?? ''} Run ${NRun ?? ''}`;
  if (what === 'event') return session?.event?.name ?? '-';
  return readableDayCommaTime(startTime ?? session?.tSessionStart) || '-';
}
