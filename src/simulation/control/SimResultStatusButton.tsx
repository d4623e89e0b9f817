/*
 * Turns the type and status of one simulation result into an icon, a label and, where a new run is
 * possible, a click that requests it. The look is derived first and drives the rest: an hourglass
 * or a check makes the button inert, while the play and warning icons keep it clickable. A click
 * hands useRunAgain a function rather than a finished record.
 */
import { IconButton } from '../../ui/Button.tsx';
import { Check, Hourglass, Play, TriangleAlert } from '../../ui/icons.ts';
import { useLatestSimulation } from '../data/SimulationContext.tsx';
import type { SlotResult, SlotRun } from '../data/slots.ts';
import { repeatedRequest } from './simulation-requests.ts';
import { useRunAgain } from './useRunAgain.ts';

/**
 * The order counts: a complete CAR_MODEL_POST must be caught first, or it would reach the last
 * line and offer a re-run.
 */
function lookOf({ simType, status }: Pick<SlotResult, 'simType' | 'status'>) {
  if (simType === 'CAR_MODEL_POST' && status === 'COMPLETE') return { icon: Check, label: 'Car model created' };
  if (status === 'QUEUED') return { icon: Hourglass, label: 'Simulation queued.' };
  if (status === 'RUNNING') return { icon: Hourglass, label: 'Simulation running.' };
  if (status === 'FAILED')
    return { icon: TriangleAlert, label: 'Simulation failed. Click to re-run simulation', className: 'text-error' };
  return { icon: Play, label: 'Simulation successful. Click to re-run simulation' };
}

/** What has become of a simulation, and the way to run it again */
export function SimResultStatusButton({ result, run }: { result: SlotResult; run?: SlotRun }) {
  // A getter, not a value: the conditions are read when the request is built, after the wait for
  // saving.
  const latest = useLatestSimulation();
  const runAgain = useRunAgain();
  const look = lookOf(result);
  const isWaiting = look.icon === Hourglass;
  const isInert = isWaiting || look.icon === Check;
  return (
    <IconButton
      {...look}
      className={isWaiting ? 'cursor-wait! text-warning' : look.className}
      aria-disabled={isInert || undefined}
      onClick={isInert ? undefined : () => runAgain(result, result.carSetupID, () => repeatedRequest(latest(), run))}
    />
  );
}
