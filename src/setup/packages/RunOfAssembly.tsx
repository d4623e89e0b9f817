import { useQuery } from '@tanstack/react-query';
import { readableDayCommaTime } from '../../domain/time.ts';
import { carOfAssembly } from './carOfAssembly.ts';

interface RunOfAssemblyProps {
  id: string;
  what: 'run' | 'event' | 'date';
}

/** What tells an assembly from the others of its car, which all have its name. */
export function RunOfAssembly({ id, what }: RunOfAssemblyProps) {
  const { data } = useQuery({ queryKey: ['carOfAssembly', id], queryFn: () => carOfAssembly(id) });
  const run = data?.carSetup?.runSheet;
  if (!run) return data === undefined ? null : '-';
  const { session, startTime, NRun } = run;
  if (what === 'run') return `${session?.shortName ?? ''} Run ${NRun ?? ''}`;
  if (what === 'event') return session?.event?.name ?? '-';
  return readableDayCommaTime(startTime ?? session?.tSessionStart) || '-';
}
