/*
 * Offers a menu behind a plus button with two ways to add a run: a blank one through useAddRun, or
 * a copy through useInsertRun. Either request keeps the button busy, so a second one can't be
 * started from here meanwhile.
 */
import { Button } from '../../ui/Button.tsx';
import { Plus } from '../../ui/icons.ts';
import { Menu } from '../../ui/Menu.tsx';
import { sincePress } from '../../ui/sincePress.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { type AddRunProps, useAddRun } from './useAddRun.ts';
import { useInsertRun } from './useInsertRun.ts';

interface AddRunToEndOfSessionButtonProps extends AddRunProps {
  lastRunSheetOfThisSessionID?: string;
  /** The selected run. */
  runSheetID?: string;
}

/** After the last tab: adds an empty run, or a copy of the selected one. */
export function AddRunToEndOfSessionButton({
  lastRunSheetOfThisSessionID,
  runSheetID,
  ...props
}: AddRunToEndOfSessionButtonProps) {
  const { add, isAdding, canAdd } = useAddRun(props);
  const { insertRun, isInserting } = useInsertRun();
  // Stands after the hooks, whose order must not change. The message replaces the button for as
  // long as the owner of sessionError keeps it set.
  if (props.sessionError) return <WarningMessage condensed text={props.sessionError} />;

  async function copy() {
    // The copy goes to the end, not beside its source: with runs A, B, C and A selected, A is
    // copied to after C.
    const variables = { insertAfterRunSheetID: lastRunSheetOfThisSessionID, sourceRunSheetID: runSheetID };
    // Taken before the await, so that it covers the whole time of the request.
    const isWaiting = sincePress();
    const newRunSheetID = await insertRun(variables);
    if (newRunSheetID && isWaiting()) props.setSelectedRun?.(newRunSheetID);
  }
  const isBusy = isAdding || isInserting;
  return (
    <Menu
      trigger={
        <Button
          icon={Plus}
          isLoading={isBusy}
          disabled={!canAdd || isBusy}
          aria-label="Add a run"
          testId="add-run-end-of-tabs-button"
          className="h-auto self-stretch"
        >
          {isBusy && 'Adding'}
        </Button>
      }
      entries={[
        { title: 'Blank Run', onClick: add },
        { title: 'Copy Selected', onClick: copy, disabled: !runSheetID },
      ]}
    />
  );
}
