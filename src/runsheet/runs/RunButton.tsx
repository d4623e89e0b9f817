/*
 * A button that adds a run through useAddRun, either bare or centred below a message for a place
 * without runs.
 */
import { Button } from '../../ui/Button.tsx';
import { Plus } from '../../ui/icons.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { type AddRunProps, useAddRun } from './useAddRun.ts';

/** Adds a run. With `showInfoMessages` it stands in for a list without runs. */
export function RunButton({ showInfoMessages, ...props }: AddRunProps & { showInfoMessages?: boolean }) {
  const { add, isAdding, canAdd } = useAddRun(props);
  const button = (
    <Button
      primary
      condensed
      addsOne
      icon={Plus}
      isLoading={isAdding}
      disabled={!canAdd}
      onClick={add}
      testId="add-run-button"
    >
      {isAdding ? 'Adding' : 'Add Run'}
    </Button>
  );
  // The bare button shows no sessionError, so whoever uses it this way has to display the message.
  if (!showInfoMessages) return button;
  // The button stays below the message even after an error, and canAdd alone decides whether it
  // can be pressed.
  return (
    <div className="flex flex-col items-center gap-4 p-6">
      {props.sessionError ? (
        <WarningMessage condensed text={props.sessionError} />
      ) : (
        <WarningMessage level="neutral" text="The selected contestant has no RunSheet for this session yet." />
      )}
      {button}
    </div>
  );
}
