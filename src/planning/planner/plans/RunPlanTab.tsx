/*
 * Shows one plan as a tab that can be chosen, renamed in place and removed. `text` decides the
 * mode: undefined shows the title, any string shows a field. Enter, Escape and clicking elsewhere
 * all end in the blur of that field, which runs `save`; `isGivenUp` tells it whether to write or
 * to drop the text. Removing goes through a confirmation and tells the parent only after the
 * server has done it.
 */
import { type KeyboardEvent, useRef, useState } from 'react';
import { useRemoveRunPlanMutation } from '../../../api/generated/operations/RemoveRunPlan.ts';
import { useUpdateRunPlanMutation } from '../../../api/generated/operations/UpdateRunPlan.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { IconButton } from '../../../ui/Button.tsx';
import { cn } from '../../../ui/cn.ts';
import { ModalConfirm } from '../../../ui/dialog/ModalConfirm.tsx';
import { useOpening } from '../../../ui/dialog/useOpening.ts';
import { Pencil, Save, Trash2 } from '../../../ui/icons.ts';
import { useFocusHeir } from '../../../ui/useFocusHeir.ts';
import { isRunPlanEditable } from '../../isRunPlanEditable.ts';

interface RunPlanTabProps {
  runPlan: { _id: string; title: string | null };
  isSelected: boolean;
  select: (runPlanID: string) => void;
  onRemoved: () => void;
}

const refresh = ['GetRunPlansForSessionAndDriver'] as const;

/** Chooses a plan; the chosen one is renamed and removed here. */
export function RunPlanTab({ runPlan: { _id, title }, isSelected, select, onRemoved }: RunPlanTabProps) {
  /** What is being typed; without it the tab shows the plan's own title. */
  const [text, setText] = useState<string>();
  const { isOpen: isRemoving, setOpen: setRemoving } = useOpening();
  // A ref and not state, because `blur()` runs `save` within the same key event, before a new
  // state would have been rendered.
  const isGivenUp = useRef(false);
  const pencil = useFocusHeir(text !== undefined);
  const update = useWrite({
    useMutation: useUpdateRunPlanMutation,
    done: 'Run plan name changed',
    failed: (reason) => `Error updating run plan name: ${reason}`,
    refresh,
  });
  const remove = useWrite({ useMutation: useRemoveRunPlanMutation, failed: 'Unable to remove run plan', refresh });
  // A missing title counts as '', so opening and leaving the field of an untitled plan writes
  // nothing.
  const name = title ?? '';

  // Closes the field after writing, if there is something to write. When the write fails, the
  // await throws and the lines after it are skipped, so the field stays open with what was typed.
  async function save() {
    // Clicking the save button takes the focus from the field first, so the blur may already have
    // started a write when the click arrives. Compares with undefined because '' is a valid text
    // while editing.
    if (text === undefined || update.isPending) return;
    // With the title "Plan A", typing "Plan B" and Enter writes it; with Escape nothing is sent
    // and the tab shows "Plan A" again.
    if (text !== name && !isGivenUp.current) await update({ id: _id, record: { title: text } });
    // Without this, a later edit that ends without any key press, such as a paste by mouse, would
    // still count as given up.
    isGivenUp.current = false;
    setText(undefined);
  }
  const start = () => void save().catch(() => {});
  function onKeyDown({ key, currentTarget }: KeyboardEvent<HTMLInputElement>) {
    // Set anew at each key, so only an Escape that comes last gives the text up.
    isGivenUp.current = key === 'Escape';
    // Neither key saves by itself. Both leave it to the blur, so the field has one way out.
    if (key === 'Enter' || key === 'Escape') currentTarget.blur();
  }
  return (
    <div
      className={cn(
        'flex h-7 items-center rounded-sm border border-line pl-2',
        isSelected && 'border-accent font-semibold ring-1 ring-accent',
      )}
    >
      {text === undefined ? (
        <button
          type="button"
          title={name}
          aria-pressed={isSelected}
          onClick={() => select(_id)}
          className="max-w-48 truncate"
        >
          {name || '-'}
        </button>
      ) : (
        <input
          ref={(input) => input?.focus()}
          aria-label="Name of the run plan"
          value={text}
          onChange={({ target }) => setText(target.value)}
          onBlur={start}
          onKeyDown={onKeyDown}
          className="w-40 bg-transparent outline-none"
        />
      )}
      {text === undefined ? (
        <IconButton
          ref={pencil}
          icon={Pencil}
          label="Click here to edit this Run Plan"
          disabled={!isRunPlanEditable()}
          onClick={() => {
            // Renaming also chooses the plan, so the tab being edited becomes the selected one.
            select(_id);
            // Starts from the title, not from the '-' that stands for an empty one. Even '' opens
            // the field, since only undefined means not editing.
            setText(name);
          }}
        />
      ) : (
        <IconButton
          icon={Save}
          label="Click here to save this Run Plan name"
          // The field saves itself when it loses the focus.
          onClick={start}
        />
      )}
      <IconButton
        icon={Trash2}
        label="Click here to delete this Run Plan"
        disabled={!isRunPlanEditable()}
        onClick={() => setRemoving(true)}
      />
      <ModalConfirm
        open={isRemoving}
        setOpen={setRemoving}
        title="Remove Run Plan"
        confirmButtonLabel="Remove Run Plan"
        onConfirm={() =>
          remove({ id: _id }).then(
            () => {
              // Reached only when the plan has been removed; after a failure the dialog stays
              // open.
              setRemoving(false);
              onRemoved();
            },
            () => {},
          )
        }
      >
        Are you sure you want to remove this Run Plan?
      </ModalConfirm>
    </div>
  );
}
