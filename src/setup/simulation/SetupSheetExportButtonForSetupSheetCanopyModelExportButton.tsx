/*
 * Puts a button that queues a Canopy model request next to the download button for its result. The
 * request waits for pending edits, is stored as a simulation result, and the id that comes back is
 * handed to the download button. Without a Canopy model on the chassis specification nothing can
 * be requested.
 */
import { useState } from 'react';
import { whenSaved } from '../../api/edits/edits.ts';
import { useAddSimulationMutation } from '../../api/generated/operations/AddSimulation.ts';
import type { CreateOneSimResultInput } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { Button } from '../../ui/Button.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { CanopyModelDownloadButton } from './CanopyModelDownloadButton.tsx';

const withModel =
  'Click on "Canopy Model" to submit a model request. When the request is finished the save button will activate.';

/** Has the simulation service make a model of the setup around it, and saves that as a file. */
export function SetupSheetExportButtonForSetupSheetCanopyModelExportButton({ carSetupID }: { carSetupID: string }) {
  const hasCanopyModel = useSetupFlexContext(({ carSetup }) => !!carSetup?.chassisSpec?.simulationModels?.canopy);
  const add = useWrite({ useMutation: useAddSimulationMutation, failed: 'Unable to request the model' });
  // Keeps the setup with the result's id: if the component goes on to show another setup, the ids
  // differ and the download button gets undefined instead of the former car's model.
  const [request, setRequest] = useState<{ carSetupID: string; simResultID?: string }>();
  // May reject when saving or requesting fails; the press swallows that, and the request made
  // before stays in place.
  async function ask() {
    // What was typed a moment ago belongs to the model.
    await whenSaved(carSetupID);
    const record: CreateOneSimResultInput = {
      carSetupID,
      requesterID: getUserID(),
      simType: 'MODEL_REQUEST',
      simulationService: 'CANOPY',
      status: 'QUEUED',
    };
    // An answer without a record id still replaces the former request, which leaves the download
    // button without a result.
    const { addSimResult } = await add({ record }, 'Model Imported');
    setRequest({ carSetupID, simResultID: addSimResult?.recordId ?? undefined });
  }
  return (
    <span className="flex items-center print:hidden">
      <Button
        condensed
        disabled={!hasCanopyModel || add.isPending}
        toolTip={hasCanopyModel ? withModel : 'No canopy model assigned to setup'}
        onClick={() => ask().catch(() => {})}
      >
        Canopy Model
      </Button>
      <CanopyModelDownloadButton simResultID={request?.carSetupID === carSetupID ? request.simResultID : undefined} />
    </span>
  );
}
