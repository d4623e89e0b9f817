import { useMemo, useState } from 'react';
import { Button } from '../../ui/Button.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { DuplicatePartInstanceModal } from './DuplicatePartInstanceModal.tsx';
import { findDuplicatePartInstances } from './findDuplicatePartInstances.ts';

/** Shows only while the setup's car has parts that stand twice at the same place. */
export function DuplicatePartInstancesWarning() {
  const [isOpen, setOpen] = useState(false);
  const assembly = useSetupFlexContext(({ carSetup }) => carSetup?.chassisAssembly);
  const chassisSpec = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec);
  const isDifference = useSetupFlexContext((view) => view.isSecondaryDeltaView);
  const duplicates = useMemo(() => findDuplicatePartInstances(assembly, chassisSpec), [assembly, chassisSpec]);
  // The dialog stays until it is closed, also when the last duplicate has gone.
  if (!duplicates.size && !isOpen) return null;
  return (
    <div className="flex items-center justify-center gap-2 py-1">
      <WarningMessage level="yellow" condensed classNames="mx-0" text="Duplicate Part Instances Detected." />
      {!isDifference && (
        <Button toolTip="Click to show duplicate part instances." onClick={() => setOpen(true)}>
          Fix
        </Button>
      )}
      <DuplicatePartInstanceModal chassisSpec={chassisSpec} duplicates={duplicates} open={isOpen} setOpen={setOpen} />
    </div>
  );
}
