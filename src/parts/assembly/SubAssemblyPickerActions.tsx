/*
 * Offers two ways to put a listed sub-assembly into the open assembly: the thing itself, or a
 * fresh copy of it. Both end in changeSubAssemblies and refresh the same queries, but a copy has
 * to be created first and is removed again if building it in fails. Whatever can't be removed is
 * remembered for the next click.
 */
import { useRef } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { CopyAssemblyDocument } from '../../api/generated/operations/CopyAssembly.ts';
import { RemoveAssemblyDocument } from '../../api/generated/operations/RemoveAssembly.ts';
import { UpdateAssemblyDocument } from '../../api/generated/operations/UpdateAssembly.ts';
import type { GetDataOverviewAssembliesAdvancedFilterItem } from '../../api/generated/types.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import type { Assembly } from './assembly.ts';
import { assemblyQueries } from './assembly-queries.ts';
import { changeSubAssemblies } from './changeSubAssemblies.ts';

export type AvailableSubAssembly = GetDataOverviewAssembliesAdvancedFilterItem;

interface SubAssemblyPickerActionsProps {
  assembly: Assembly;
  row: AvailableSubAssembly;
}

/** Builds a sub-assembly in: itself, if it is free, or one that is built like it. */
export function SubAssemblyPickerActions({ assembly, row }: SubAssemblyPickerActionsProps) {
  // Here parentID is the assembly that receives the part, whereas row.parentID further down is the
  // one the listed sub-assembly already sits in.
  const { _id: parentID, reference } = assembly;
  // ID of a copy that is not built in yet. The picker keys this component by the row's ID, so a
  // leftover is not used for another source.
  const copied = useRef<string | null>(null);
  const said = {
    done: 'Assembly Updated',
    failed: (reason: string) => reason || 'Unable to add the sub-assembly',
    refresh: assemblyQueries,
  };
  const add = useWrite({
    ...said,
    useMutation: inSteps(async (id: string) => {
      // Somebody else may have built it in meanwhile: then it keeps the name of that car.
      await changeSubAssemblies({ parentID, add: id });
      // Takes over the reference of its new parent. This comes second, so it isn't reached if
      // building in throws.
      await fetcher(UpdateAssemblyDocument, { id, record: { reference } })();
    }),
  });
  const addCopy = useWrite({
    ...said,
    useMutation: inSteps(async (sourceID: string) => {
      // True on a first try. After a try whose cleaning up failed too, the old copy is used again.
      if (!copied.current) {
        const { copyAssembly } = await fetcher(CopyAssemblyDocument, { sourceID, newRootReference: reference })();
        copied.current = copyAssembly?.newAssemblyID ?? null;
      }
      if (!copied.current) return;
      try {
        await changeSubAssemblies({ parentID, add: copied.current });
      } catch (error) {
        // Nobody wants a copy that is in no car. What can't be deleted is there for the next try.
        await fetcher(RemoveAssemblyDocument, { id: copied.current })().then(
          () => (copied.current = null),
          () => {},
        );
        // Thrown again after cleaning up, as the write would otherwise count as done.
        throw error;
      }
      // Now it belongs to the assembly. Forgetting it makes the next click create another copy.
      copied.current = null;
    }),
  });
  // Either write locks both buttons, so the same row can't be added and copied at once.
  const isPending = add.isPending || addCopy.isPending;
  return (
    <span className="flex h-full items-center gap-1">
      <Button
        condensed
        toolTip={row.parentID ? 'It is built into another assembly' : undefined}
        disabled={!!row.parentID || isPending}
        isLoading={add.isPending}
        onClick={() => add.start(row._id)}
      >
        Add
      </Button>
      <Button
        condensed
        addsOne
        disabled={isPending}
        isLoading={addCopy.isPending}
        onClick={() => addCopy.start(row._id)}
      >
        Add Copy
      </Button>
    </span>
  );
}
