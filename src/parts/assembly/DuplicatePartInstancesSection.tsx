/*
 * Warns when an assembly holds more than one part instance of the same specification at the same
 * reading location, and offers to delete the surplus ones. Instances are grouped by both values
 * together: two of one specification at FRONT and one at REAR give a single group of two. The
 * warning is shown at once, the tables after a click. Deleting goes through a confirmation dialog
 * and is disabled while there is an obstacle.
 */
import { groupBy } from 'es-toolkit';
import { useState } from 'react';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { Button, IconButton } from '../../ui/Button.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { Trash2 } from '../../ui/icons.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { type Assembly, type AssemblySection, instancesOf, type PartInstance } from './assembly.ts';
import { DeletePartInstance, type Removed } from './composition-dialogs.tsx';

/**
 * Defined outside the component, so the hook gets the same object at each render.
 */
const dialogs = { DeleteConfirmation: DeletePartInstance };

/** Instances of one specification at one place: only one of them can be right. */
const duplicatesIn = (assembly: Pick<Assembly, 'partInstances'>): PartInstance[][] =>
  Object.values(
    groupBy(instancesOf(assembly), ({ specificationID, readingLocation }) => `${specificationID};${readingLocation}`),
  ).filter(({ length }) => length > 1);

/** Says that parts are built in twice, and lets one take them out. */
export function DuplicatePartInstancesSection({ assembly, obstacle }: AssemblySection) {
  // One switch for all groups, closed at first.
  const [isShown, setShown] = useState(false);
  const { onDelete, dialogs: dialog } = useRowDialogs<Removed>(dialogs);
  const groups = duplicatesIn(assembly);
  // Without duplicates the dialog is still returned. It may be open or closing when the deletion
  // it has confirmed removes the last group, and returning null would unmount it.
  if (!groups.length) return dialog;
  return (
    <section className="flex flex-col gap-2">
      <WarningMessage level="yellow" condensed isFullWidth classNames="justify-start">
        Duplicated part instances detected
        <Button condensed className="ml-3" aria-expanded={isShown} onClick={() => setShown(!isShown)}>
          {isShown ? 'Hide' : 'Show'}
        </Button>
      </WarningMessage>
      {isShown &&
        groups.map((instances) => {
          // The first instance can speak for the group in the title, as specification and location
          // are what the group has in common.
          const [{ _id, specification, readingLocation }] = instances;
          return (
            <GridStyledTable
              key={_id}
              tableTitle={`All part instances for ${specification?.name ?? ''} reading ${readingLocation ?? ''}`}
              headerItems={[{ label: 'Part' }, { label: 'Part instance' }, { label: 'Actions', columnWidth: 'w-24' }]}
              rowKeys={instances.map((one) => one._id)}
              rowItems={instances.map((one) => [
                { value: one.part?.reference ?? '-' },
                { value: one._id },
                {
                  value: (
                    <IconButton
                      icon={Trash2}
                      label="Delete"
                      toolTip={obstacle}
                      disabled={!!obstacle}
                      onClick={() => onDelete?.({ _id: one._id, name: one._id, parentID: assembly._id })}
                    />
                  ),
                },
              ])}
            />
          );
        })}
      {dialog}
    </section>
  );
}
