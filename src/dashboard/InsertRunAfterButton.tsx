import { useState } from 'react';
import type { RunSummary } from '../runsheet/data/SessionDriverContext.tsx';
import { IconButton } from '../ui/Button.tsx';
import { Plus } from '../ui/icons.ts';
import { lazily } from '../ui/lazily.tsx';

const InsertRunDialog = lazily(() => import('./InsertRunDialog.tsx'), 'InsertRunDialog', null);

/** Lies over the gap after a run's tab, and shows while the pointer is at that edge. */
export function InsertRunAfterButton({ run }: { run: RunSummary }) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <span className="group absolute inset-y-0 -right-2 z-1 flex w-3 items-center justify-center">
        <IconButton
          icon={Plus}
          label={`Insert a run after run ${run.NRunTiming || run.NRun}`}
          onClick={() => setIsOpen(true)}
          // The keyboard finds it behind the run that has the focus.
          className="invisible border border-line bg-surface opacity-0 shadow-sm group-focus-within/place:visible group-hover:visible group-hover:opacity-100 focus-visible:opacity-100"
        />
      </span>
      {isOpen && <InsertRunDialog run={run} close={() => setIsOpen(false)} />}
    </>
  );
}
