/*
 * Names the runs that block an overwrite, the locked ones apart from those that the user may not
 * edit.
 */
import { WarningMessage } from '../ui/WarningMessage.tsx';

interface LockedRunsProps {
  runs: readonly { NRun?: number | null; isLocked?: boolean | null }[];
}

/**
 * A null NRun reads "Run -", but 0 stays "Run 0".
 */
const names = (runs: LockedRunsProps['runs']) => runs.map(({ NRun }) => `Run ${NRun ?? '-'}`).join(', ');

/** In a question before run sheets are overwritten: why it can't be answered with yes. */
export function LockedRuns({ runs }: LockedRunsProps) {
  const locked = runs.filter(({ isLocked }) => isLocked);
  // A missing isLocked lands here too, so callers must pass only runs that block.
  const others = runs.filter(({ isLocked }) => !isLocked);
  if (!runs.length) return null;
  return (
    <WarningMessage condensed classNames="mt-3">
      <span>
        {locked.length > 0 && <span className="block">Locked: {names(locked)}</span>}
        {others.length > 0 && <span className="block">You may not edit: {names(others)}</span>}
      </span>
    </WarningMessage>
  );
}
