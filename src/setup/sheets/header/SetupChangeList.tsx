import { useState } from 'react';
import { Button } from '../../../ui/Button.tsx';
import { FirstChanges } from '../../changes/FirstChanges.tsx';
import { isHidden } from '../../changes/listSetupChanges.ts';
import { NamedPart } from '../../NamedPart.tsx';
import { useSetupContext } from '../../runtime/SetupContextProvider.tsx';

/** What belongs to the record and not to the car, and is different in every setup. Nobody reads the ids of sheets. */
const ofRecord = /^(chassisSpecID|chassisSpec\.\w+IDs|driver|engineer)\b/;

/** What is different on the car from the run before. */
export function SetupChangeList() {
  const changes = useSetupContext((view) => view.changes).filter(
    (change) => !isHidden(change) && !ofRecord.test(change.key),
  );
  const [isOpen, setOpen] = useState(false);
  return (
    <NamedPart name="Changes:">
      <div className="flex flex-wrap items-center gap-x-4 text-xs">
        <FirstChanges changes={changes} isOpen={isOpen}>
          {(more) => (
            <Button condensed ghost aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
              {isOpen ? 'Hide full list of changes' : `Show ${more} more changes`}
            </Button>
          )}
        </FirstChanges>
      </div>
    </NamedPart>
  );
}
