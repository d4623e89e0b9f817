import type { RunSummary } from '../runs/data/SessionDriverContext.tsx';
import { IconButton } from '../ui/Button.tsx';
import { cn } from '../ui/cn.ts';
import { useOpening } from '../ui/dialog/useOpening.ts';
import { Plus } from '../ui/icons.ts';
import { lazily } from '../ui/lazily.tsx';

const InsertRunDialog = lazily(() => import('./InsertRunDialog.tsx'), 'InsertRunDialog', null);

type InsertRunAfterButtonProps = {
  run: RunSummary;
  /** The run has the focus: with twenty of them, only its own button is on the way of the Tab key. */
  isNext: boolean;
  /** The run is the chosen one. A finger rests nowhere, so there the button shows for this one alone. */
  isChosen: boolean;
};

/** Lies over the gap after a run's tab, and shows while the pointer is at that edge. */
export function InsertRunAfterButton({ run, isNext, isChosen }: InsertRunAfterButtonProps) {
  const { count, isOpen, open, setOpen } = useOpening();
  return (
    <>
      <span className="group absolute inset-y-0 -right-2 z-1 flex w-3 items-center justify-center">
        <IconButton
          icon={Plus}
          label={`Insert a run after run ${run.NRunTiming || run.NRun}`}
          onClick={open}
          tabIndex={isNext ? 0 : -1}
          className={cn(
            'pointer-events-none border border-line bg-surface opacity-0 shadow-sm group-hover:pointer-events-auto group-hover:opacity-100 focus-visible:opacity-100',
            // Beside the words of the next run.
            isChosen && 'pointer-coarse:pointer-events-auto pointer-coarse:-translate-x-2 pointer-coarse:opacity-100',
          )}
        />
      </span>
      {isOpen && <InsertRunDialog key={count} run={run} close={() => setOpen(false)} />}
    </>
  );
}
