import { useState } from 'react';
import { isLater } from '../../analysis/data/isLater.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useLatestSimulation } from '../data/SimulationContext.tsx';
import { copyToUserSetup } from './user-setups.ts';

const useCopyToUserSetup = inSteps(copyToUserSetup);

/** Copies the setup of a run into a slot of the person's own, where nobody else is hurt by what is tried. */
export function CopyToSetupButtons({ setupID }: { setupID: string }) {
  const latest = useLatestSimulation();
  const [askedFor, setAskedFor] = useState<number>();
  const [target, setTarget] = useState<number>();
  const copy = useWrite({
    useMutation: useCopyToUserSetup,
    failed: 'Unable to copy the setup',
    refresh: ['GetPersonUserSimulationSettings'],
  });
  const copyTo = async (index: number) => {
    setTarget(index);
    const { setupSlots, setSetupSlot } = latest();
    setSetupSlot(await copy({ srcID: setupID, index, replaced: setupSlots[index] }), index);
  };
  /** Nobody has changed a copy since it was made: then it is no loss. */
  const isUntouched = (index: number) => {
    const { setups, setupSlots } = latest();
    const slot = setupSlots[index];
    return !slot || (!!slot.copiedAt && !isLater(setups[slot.setupID]?.updatedAt, slot.copiedAt));
  };
  return (
    <div className="flex gap-1 pb-1">
      {[0, 1].map((index) => (
        <Button
          key={index}
          condensed
          disabled={copy.isPending}
          isLoading={copy.isPending && target === index}
          onClick={() => (isUntouched(index) ? void copyTo(index).catch(() => {}) : setAskedFor(index))}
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
          await copyTo(askedFor ?? 0).catch(() => {});
          setAskedFor(undefined);
        }}
      >
        It was changed since it was copied. Its values and its simulation results are deleted.
      </ModalConfirm>
    </div>
  );
}
