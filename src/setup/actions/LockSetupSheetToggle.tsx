/*
 * Shows whether the setup in the context is locked, and sends the opposite value when the toggle
 * is used. The component keeps no copy of the flag: the toggle follows the context, whose setup
 * queries are named for refreshing after the write.
 */
import { useUpdateCarSetupMutation } from '../../api/generated/operations/UpdateCarSetup.ts';
import { useWrite } from '../../api/useWrite.ts';
import { showPrimaryNotification } from '../../frame/base/notifications.tsx';
import { cn } from '../../ui/cn.ts';
import { Toggle } from '../../ui/form/Toggle.tsx';
import { Lock, LockOpen } from '../../ui/icons.ts';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { canSwitchLock } from '../runtime/setup-rights.ts';
import { setupQueries } from '../runtime/setupQueries.ts';

/** Freezes the setup, and opens it again. */
export function LockSetupSheetToggle() {
  const id = useSetupFlexContext(({ carSetup }) => carSetup?._id);
  const isLocked = useSetupFlexContext(({ carSetup }) => !!carSetup?.isLocked);
  const isOpenToPerson = useSetupFlexContext(({ carSetup }) => canSwitchLock(carSetup));
  // The text names what a click will do, not how things are: a locked setup reads "Unlock". The
  // icons are paired the same way, and the failure message is built from the same word.
  const text = isLocked ? 'Unlock' : 'Lock';
  const update = useWrite({
    useMutation: useUpdateCarSetupMutation,
    failed: `Unable to ${text.toLowerCase()} the setup sheet`,
    refresh: setupQueries(id),
  });
  function change() {
    if (!id) return;
    // The success message uses `isLocked` as it was at the click, so it still names the right
    // change if the context has moved on by then. The empty handler takes the rejection, since the
    // failure text is already given to `useWrite`.
    update({ id, record: { isLocked: !isLocked } }).then(
      () => showPrimaryNotification(`Setup sheet ${isLocked ? 'unlocked' : 'locked'}`),
      () => {},
    );
  }
  return (
    <div className={cn('flex items-center gap-1.5', !isOpenToPerson && 'text-muted')}>
      <Toggle
        condensed
        label={`${text} the setup sheet`}
        enabled={isLocked}
        setEnabled={change}
        disabled={!isOpenToPerson || update.isPending}
        enabledIcon={LockOpen}
        disabledIcon={Lock}
      />
      {/* As wide as the longer text, so that nothing moves. */}
      <span className="w-11">{text}</span>
    </div>
  );
}
