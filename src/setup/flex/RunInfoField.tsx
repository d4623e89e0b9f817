import { useState } from 'react';
import { saveValue } from '../../api/edits/edits.ts';
import { RunInfoFieldUpdatedDocument } from '../../api/generated/operations/RunInfoFieldUpdated.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { BaseFieldErrorBoundary } from '../../ui/live-field/BaseFieldErrorBoundary.tsx';

/** What the setup's run is about. It belongs to the run sheet, whose changes don't come with the setup. */
export function RunInfoField({ runSheet: { _id, info } }: { runSheet: { _id: string; info?: string | null } }) {
  const [pushed, setPushed] = useState(info);
  useSubscription({ query: RunInfoFieldUpdatedDocument, variables: { id: _id } }, (_, { runSheetUpdated }) => {
    if (runSheetUpdated) setPushed(runSheetUpdated.info);
  });
  return (
    <BaseFieldErrorBoundary
      type="text"
      aria-label="Run Info"
      currentServerValue={pushed ?? ''}
      valueSourceId={_id}
      disabled={hasRequiredRoles(['READ_ONLY'])}
      updateValueOnServer={(typed, { onSuccess, onError }) => {
        const typing = { text: String(typed ?? ''), over: pushed };
        const saved = saveValue('UpdateRunsheetMutation', _id, ['info'], typed, typing);
        saved.then(onSuccess, onError);
      }}
      testid="run-info"
    />
  );
}
