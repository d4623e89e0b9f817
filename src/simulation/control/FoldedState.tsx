import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { Hourglass, TriangleAlert } from '../../ui/icons.ts';
import type { SlotResult } from '../data/slots.ts';

const isWaiting = ({ status }: SlotResult) => status === 'QUEUED' || status === 'RUNNING';

/** What somebody waits for while the list of results is closed: a simulation that runs, or that the last one has failed */
export function FoldedState({ results }: { results: readonly SlotResult[] }) {
  const isRunning = results.some(isWaiting);
  if (!isRunning && results.at(-1)?.status !== 'FAILED') return null;
  const text = isRunning ? 'Simulation running.' : 'Simulation failed.';
  const Icon = isRunning ? Hourglass : TriangleAlert;
  return (
    <CustomTooltipWrapper content={text} className="grid size-6 shrink-0 place-items-center">
      <Icon size={14} role="img" aria-label={text} className={isRunning ? 'text-warning' : 'text-error'} />
    </CustomTooltipWrapper>
  );
}
