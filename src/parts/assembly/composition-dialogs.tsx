/*
 * Makes the two dialogs that ask before a part instance or a sub-assembly is taken out of its
 * parent. Both come from one factory, which runs the removal it is given, closes the dialog once
 * that succeeds and leaves it open with the reason if it fails. A part instance goes by a mutation
 * of its own, a sub-assembly by writing the parent's list without it.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetAssemblyForEditAssemblyPageDocument } from '../../api/generated/operations/GetAssemblyForEditAssemblyPage.ts';
import { RemovePartInstanceDocument } from '../../api/generated/operations/RemovePartInstance.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { sendOnce } from '../../api/sendOnce.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import type { RowDialog, RowDialogProps } from '../../records/dialogs.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { assemblyOf, instancesOf } from './assembly.ts';
import { assemblyQueries } from './assembly-queries.ts';
import { changeSubAssemblies } from './changeSubAssemblies.ts';

/** What is taken out of an assembly, by its id there. */
export interface Removed {
  _id: string;
  name: string;
  parentID: string;
}

interface Removal {
  title: string;
  question: string;
  remove: (removed: Removed) => Promise<unknown>;
  done: string;
  failed: string;
}

/**
 * Call this at module level only: each call makes a new component type, so a call during a render
 * would mount the dialog anew and lose its state.
 */
const removal = ({ title, question, remove, done, failed }: Removal): RowDialog<Removed> =>
  function RemovalDialog({ open, setOpen, row }: RowDialogProps<Removed>) {
    // A failure stays in `write.error` for the message below, which is why the rejection itself is
    // swallowed on confirm.
    const write = useWrite({
      useMutation: inSteps(remove),
      done,
      failed,
      isReasonShown: true,
      refresh: assemblyQueries,
    });
    return (
      <ModalConfirm
        title={title}
        open={open}
        setOpen={setOpen}
        confirmButtonLabel="Delete"
        onConfirm={() =>
          write(row).then(
            () => setOpen(false),
            () => {},
          )
        }
      >
        <p>{question}</p>
        <p className="wrap-anywhere">"{row.name}"?</p>
        {write.error && <WarningMessage condensed text={reasonOf(write.error)} classNames="mt-2" />}
      </ModalConfirm>
    );
  };

/**
 * A parent that the answer doesn't hold has no instances, so the part counts as gone then, too.
 */
const isGone = async ({ _id, parentID }: Removed) => {
  const { assembly } = await fetcher(GetAssemblyForEditAssemblyPageDocument, { id: parentID })();
  return !instancesOf(assemblyOf(assembly)).some((one) => one._id === _id);
};

export const DeletePartInstance = removal({
  title: 'Delete Part Instance',
  question: 'Are you sure want to delete the part instance',
  remove: (removed) => sendOnce(RemovePartInstanceDocument, { id: removed._id }, () => isGone(removed)),
  done: 'Part instance removed',
  failed: 'Unable to delete part instance',
});

export const DeleteSubAssembly = removal({
  title: 'Delete Sub Assembly',
  question: 'Are you sure you want to remove this sub-assembly?',
  // Resolves once the parent's list has been read without this id; the later second look only logs
  // its failures, so they don't appear in the dialog.
  remove: ({ _id, parentID }) => changeSubAssemblies({ parentID, remove: _id }),
  done: 'Sub assembly removed',
  failed: 'Unable to remove sub assembly',
});
