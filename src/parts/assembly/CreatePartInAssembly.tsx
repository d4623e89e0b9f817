/*
 * Creates a part in a dialog and then builds it into the assembly. The location lives here because
 * the footer sets it before submitting and place() reads it once the part has its ID. The mode
 * that the footer submits comes back with the created part and picks one of two writes, each with
 * its own success message.
 */
import { useCallback, useState } from 'react';
import type { EnumReadingLocation } from '../../api/generated/enumerations/EnumReadingLocation.ts';
import { type CreatedPart, PartCreateModal } from '../dialogs/PartCreateModal.tsx';
import type { Assembly } from './assembly.ts';
import { CreateAndAddFooter } from './CreateAndAddFooter.tsx';
import { usePlacePart } from './usePlacePart.ts';
import { useRunOfAssembly } from './useRunOfAssembly.ts';

interface CreatePartInAssemblyProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  assembly: Assembly;
}

export function CreatePartInAssembly({ open, setOpen, assembly }: CreatePartInAssemblyProps) {
  const [location, setLocation] = useState<EnumReadingLocation | ''>('');
  // Keeps one identity over all renders, as ReadingLocationSelect lists it among the dependencies
  // of its effect.
  const choose = useCallback((next: EnumReadingLocation | '') => setLocation(next), []);
  const { sessionID, obstacle } = useRunOfAssembly(assembly);
  const add = usePlacePart('Part added to assembly');
  const forward = usePlacePart('Part instance added to all assemblies in session');

  function place({ partID, specificationID, mode }: CreatedPart) {
    // The footer's buttons stay disabled without a location, so 'SINGLE' is a fallback for an
    // empty one.
    const record = {
      partID,
      parentID: assembly._id,
      specificationID,
      readingLocation: location || ('SINGLE' as const),
    };
    return mode === 'forward' ? forward({ record, sessionID }) : add({ record });
  }
  return (
    <PartCreateModal
      open={open}
      setOpen={setOpen}
      chassisSpecID={assembly.chassisSpecID}
      onCreated={place}
      renderFooter={(footer) => (
        <CreateAndAddFooter
          {...footer}
          location={location}
          setLocation={choose}
          obstacle={obstacle}
          onCancel={() => setOpen(false)}
        />
      )}
    />
  );
}
