/*
 * Offers two buttons that copy a run's setup into the first or second user slot. An empty slot, or
 * one whose copy was never changed, is filled at once; otherwise a dialog asks first. Both ways
 * end in the same copying step, which puts the new slot in place after the server's work has
 * succeeded.
 */
import { useState, useTransition } from 'react';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useOpeningOf } from '../../ui/dialog/useOpening.ts';
import { useLatestSimulation } from '../data/SimulationContext.tsx';
import { copyToUserSetup, isAsCopied } from './user-setups.ts';

const useCopyToUserSetup = inSteps(copyToUserSetup);

/** Copies the setup of a run into a slot of the person's own, where nobody else is hurt by what is tried. */
export function CopyToSetupButtons({ setupID }: { setupID: string }) {
  const latest = useLatestSimulation();
  // Holds the index of the slot in question, or undefined when nothing is asked. Since 0 is the
  // first slot, it has to be compared with undefined and not tested for truth.
  const [askedFor, setAskedFor] = useOpeningOf<number>();
  const [target, setTarget] = useState<number>();
  const copy = useWrite({
    useMutation: useCopyToUserSetup,
    failed: 'Unable to copy the setup',
    refresh: ['GetPersonUserSimulationSettings'],
  });
  // Reads the slots when called, because the person may have taken a while to answer. If the copy
  // rejects, the slot is never set and the old one stays.
  const copyTo = async (index: number) => {
    const { setupSlots, setSetupSlot } = latest();
    setSetupSlot(await copy({ srcID: setupID, index, replaced: setupSlots[index] }), index);
  };
  // The transition covers the check for changes too, during which no copy is pending yet, so the
  // buttons are disabled from the first click.
  const [isBusy, startTransition] = useTransition();
  const start = (index: number) => {
    setTarget(index);
    startTransition(async () => {
      const slot = latest().setupSlots[index];
      if (slot && !(await isAsCopied(slot))) setAskedFor(index);
      else await copyTo(index).catch(() => {});
    });
  };
  return (
    <div className="flex gap-1 pb-1">
      {[0, 1].map((index) => (
        <Button
          key={index}
          condensed
          disabled={isBusy || copy.isPending}
          isLoading={(isBusy || copy.isPending) && target === index}
          onClick={() => start(index)}
        >
          Copy to setup {index + 1}
        </Button>
      ))}
      <ModalConfirm
        title={`Replace setup ${(askedFor ?? 0) + 1}?`}
        open={askedFor !== undefined}
        setOpen={() => setAskedFor(undefined)}
        confirmButtonLabel="Replace"
        onConfirm={async () => {
          // The rejection is caught so that the dialog closes in either case.
          await copyTo(askedFor ?? 0).catch(() => {});
          setAskedFor(undefined);
        }}
      >
        What was changed on it is lost, and its simulation results are deleted.
      </ModalConfirm>
    </div>
  );
}
