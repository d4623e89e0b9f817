import type { UseQueryResult } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { reasonOf } from '../api/reasonOf.ts';
import { useWrite, type Write } from '../api/useWrite.ts';
import { cn } from '../ui/cn.ts';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { LoadingIndicator } from '../ui/LoadingIndicator.tsx';
import { WarningMessage } from '../ui/WarningMessage.tsx';
import type { RowDialog, RowDialogProps } from './dialogs.ts';
import { type RowText, rowText } from './rowText.ts';

interface Named {
  _id: string;
  name?: string | null;
}

type Names = Pick<UseQueryResult<string[]>, 'data' | 'isError' | 'fetchStatus'>;

interface DeleteConfirmation<Row> extends Omit<Write<{ id: string }>, 'done'> {
  /** "Delete Team Confirmation" */
  title?: string;
  done?: RowText<Row>;
  /** "Delete Team" */
  button: string;
  /** Without it: "Are you sure you wish to delete '<name>'?" */
  question?: (row: Row) => ReactNode;
  /** Below the question. */
  warning?: string;
  /** What must be gone first. It is asked each time the dialog opens, and nothing can be deleted before the answer. */
  children?: {
    /** "seasons" */
    word: string;
    useNames: (id: string) => Names;
  };
}

const noChildren: Names = { data: [], isError: false, fetchStatus: 'idle' };
const useNoNames = () => noChildren;

/** The question before a record is deleted. It stays with the server's reason when that refuses. */
export function deleteConfirmation<Row extends Named>({
  title,
  button,
  question = ({ name }) => `Are you sure you wish to delete '${name ?? ''}'?`,
  warning = 'Please note this action is irreversible',
  children: { word, useNames } = { word: '', useNames: useNoNames },
  done,
  ...write
}: DeleteConfirmation<Row>): RowDialog<Row> {
  return function DeleteConfirmation({ open, setOpen, row }: RowDialogProps<Row>) {
    const remove = useWrite({ ...write, isReasonShown: true, done: done && rowText(done, row) });
    const { data: names, isError, fetchStatus } = useNames(row._id);
    const isKnown = fetchStatus === 'idle' && !isError;
    const isBlocked = !!names?.length;

    return (
      <ModalConfirm
        title={title}
        open={open}
        setOpen={setOpen}
        confirmButtonLabel={button}
        disableSaveButton={!isKnown || isBlocked}
        onConfirm={() => remove({ id: row._id }).then(() => setOpen(false))}
      >
        {isBlocked ? (
          <>
            <p>
              Cannot delete '{row.name?.toUpperCase()}' as it contains associated {word}.
            </p>
            <p className="mt-4">Please delete the following {word} in order to continue:</p>
            <ul className="mx-auto mt-1 max-h-60 w-fit overflow-y-auto text-left wrap-anywhere">
              {names.map((name, index) => (
                <li key={index}>• {name}</li>
              ))}
            </ul>
          </>
        ) : (
          <>
            <div>{question(row)}</div>
            <p className="mt-4">{warning}</p>
          </>
        )}
        {/* Keeps its place, so that nothing jumps when the answer is there. */}
        <div className={cn('mt-2', word && !isBlocked && 'min-h-6')}>
          {!isKnown && !isError && <LoadingIndicator inline text={`Looking for ${word}`} />}
          {isError && <WarningMessage condensed text={`Unable to find out whether it has ${word}.`} />}
          {remove.error && <WarningMessage condensed text={reasonOf(remove.error)} />}
        </div>
      </ModalConfirm>
    );
  };
}
