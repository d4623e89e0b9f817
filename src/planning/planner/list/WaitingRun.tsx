/*
 * Shows one line for a run that is not yet in the plan, with its description and the reason why it
 * is still waiting.
 */
import { memo } from 'react';
import { useConnection } from '../../../api/connection.ts';
import type { OpenValue } from '../../../api/edits/edits.ts';
import { cn } from '../../../ui/cn.ts';
import { Hourglass, TriangleAlert } from '../../../ui/icons.ts';
import { waitingRun } from '../data/waiting-runs.ts';

/** A run that the server has still to make. Then it can be filled in. */
export const WaitingRun = memo(({ run }: { run: OpenValue }) => {
  // Every state but 'open' counts as lost, so a connection that is still being made does too.
  const isLost = useConnection() !== 'open';
  // A refusal goes before the state of the connection: its text replaces the waiting message, and
  // the line turns from a warning into an error.
  const { refusal } = run;
  const Glyph = refusal ? TriangleAlert : Hourglass;
  return (
    <div className={cn('flex min-h-8 items-center gap-2', refusal ? 'text-error' : 'text-warning')}>
      <Glyph size={14} aria-hidden className="shrink-0" />
      <span className="truncate font-semibold">{waitingRun(run).description}</span>
      <span className="text-xs">{refusal ?? (isLost ? 'waits for the connection' : 'is being added')}</span>
    </div>
  );
});
