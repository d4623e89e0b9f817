/*
 * Offers a finished model as a JSON file. The result is followed by its id, and the button stays
 * disabled until the status is COMPLETE.
 */
import { downloadFile } from '../../frame/base/downloadFile.ts';
import { IconButton } from '../../ui/Button.tsx';
import { Save } from '../../ui/icons.ts';
import { useSimResultWithSubscription } from './useSimResultWithSubscription.ts';

const hint =
  'Please click the button "canopy model" to request the model. The button will activate once the model request is complete.';

/** Saves the model that was asked for, once the service has made it. */
export function CanopyModelDownloadButton({ simResultID }: { simResultID?: string }) {
  const { simResult } = useSimResultWithSubscription(simResultID);
  const { carSetup, status, statusMessage } = simResult ?? {};
  const save = () => {
    // The status message is itself the content of the file, and without one a click saves nothing.
    // A setup without a title is saved as OutputSetup.json.
    if (statusMessage) downloadFile(`${carSetup?.title || 'OutputSetup'}.json`, statusMessage, 'application/json');
  };
  return (
    <IconButton
      icon={Save}
      label="Save the Canopy model"
      toolTip={status ? `Model request status: ${status.toLowerCase()}` : hint}
      disabled={status !== 'COMPLETE'}
      onClick={save}
    />
  );
}
