import { useState } from 'react';
import { saveValue, useOpenValue } from '../../api/edits/edits.ts';
import { RunInfoFieldUpdatedDocument } from '../../api/generated/operations/RunInfoFieldUpdated.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { useAfterReconnect } from '../../api/useAfterReconnect.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { BaseFieldErrorBoundary } from '../../ui/live-field/BaseFieldErrorBoundary.tsx';

const RUN = 'UpdateRunsheetMutation';

/**
 * What the setup's run is about. It belongs to the run sheet, whose changes don't come with the setup: they are pushed,
 * or typed on this machine, maybe in another screen.
 */
export function RunInfoField({ runSheet: { _id, info } }: { runSheet: { _id: string; info?: string | null } }) {
  // Newer than what the setup was read with, until that is read again.
  const [newer, setNewer] = useState<{ than?: string | null; info?: string | null }>();
  const take = (next?: string | null) => setNewer({ than: info, info: next });
  useSubscription({ query: RunInfoFieldUpdatedDocument, variables: { id: _id } }, (_, { runSheetUpdated }) => {
    if (runSheetUpdated) take(runSheetUpdated.info);
  });
  useAfterReconnect(() => setNewer(undefined));
  const known = newer && newer.than === info ? newer.info : info;
  const typed = useOpenValue(RUN, _id, 'info');
  return (
    <BaseFieldErrorBoundary
      type="text"
      aria-label="Run Info"
      currentServerValue={(typed && !typed.refusal ? typed.value : known) ?? ''}
      waiting={typed}
      valueSourceId={_id}
      disabled={hasRequiredRoles(['READ_ONLY'])}
      updateValueOnServer={(typed, { onSuccess, typing }) => {
        const saved = saveValue(RUN, _id, ['info'], typed, { ...typing, over: known });
        // The queue keeps what is refused, and the field shows it.
        saved.then(() => take(String(typed ?? ''))).then(onSuccess, onSuccess);
      }}
      testid="run-info"
    />
  );
}
