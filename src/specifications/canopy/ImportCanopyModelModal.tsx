/*
 * Lets the user search the car configs of the simulation service, tick one and queue a request for
 * its model. The search text drives a query whose rows fill the table, and the ticked id is
 * matched against those rows to find the config to import. Import writes a simulation record with
 * the status QUEUED and passes the new record's id to `onRequested`. The model isn't there at that
 * point, so the caller has to follow the request by that id.
 */
import { keepPreviousData } from '@tanstack/react-query';
import { useState } from 'react';
import { useAddSimulationMutation } from '../../api/generated/operations/AddSimulation.ts';
import { useFindCanopyConfigsQuery } from '../../api/generated/operations/FindCanopyConfigs.ts';
import type { FindCanopyConfigsQuery } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { Button } from '../../ui/Button.tsx';
import { InfoModal } from '../../ui/dialog/InfoModal.tsx';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableRow,
} from '../../ui/grid/PlainTable.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { Info } from '../../ui/icons.ts';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { StyledInput } from '../../ui/stateful-form/StyledInput.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

/**
 * One entry of the answer with the nulls of the list and of its items taken away, which matches
 * the notNullish filter in Configs.
 */
type Config = NonNullable<NonNullable<FindCanopyConfigsQuery['findCanopyConfigs']>[number]>;

/**
 * What the request is for. `modelType` only affects whether `powerUnitStatus` is sent, and
 * `canopyId` is used to find the config that the specification has now.
 */
export interface ModelRequest {
  modelType: 'AEROMAP' | 'CHASSISSPEC' | 'INT_KINEMATICS' | 'EXT_KINEMATICS' | 'POWER_UNIT';
  specification: { _id: string; simulationModels?: { canopyId?: string } | null };
  /** The name of the power unit that the model is for. */
  powerUnitStatus?: string | null;
}

type ImportCanopyModelModalProps = ModelRequest & {
  open: boolean;
  setOpen: (open: boolean) => void;
  /** Gets the id of the request: the model itself comes later. */
  onRequested?: (id: string | undefined) => void;
};

/** Chooses a car of the outside simulation service, whose model the specification gets. */
export function ImportCanopyModelModal({ open, setOpen, onRequested, ...request }: ImportCanopyModelModalProps) {
  // The content is mounted only while the dialog is open. Each opening therefore starts with an
  // empty search and nothing ticked, and a closed dialog runs no query.
  return (
    <InfoModal open={open} setOpen={setOpen} modalGrowHorizontal modalClassName="min-w-160">
      {open && <Configs {...request} onRequested={onRequested} />}
    </InfoModal>
  );
}

/**
 * Holds the search text and the choice, and ties the query, the table and the write together.
 */
function Configs({
  modelType,
  specification,
  powerUnitStatus,
  onRequested,
}: ModelRequest & Pick<ImportCanopyModelModalProps, 'onRequested'>) {
  const [text, setText] = useState('');
  // The id is kept rather than the config object, since a new search can bring new objects for the
  // same config. If a ticked row drops out of the results and later returns, it is ticked again.
  const [chosenID, choose] = useState<Config['canopyID']>();
  // Each change of the text asks for another list. keepPreviousData leaves the old rows in place
  // meanwhile, so the table doesn't go blank while typing; `isPlaceholderData` marks that time and
  // shows the loading text instead of the hint.
  const { data, isPending, isPlaceholderData, isError } = useFindCanopyConfigsQuery(
    { configType: 'CAR', nameFilter: text },
    { placeholderData: keepPreviousData },
  );
  const add = useWrite({
    useMutation: useAddSimulationMutation,
    done: 'Model Imported',
    failed: 'Unable to request the model',
  });
  // Empty until the first answer, so the table shows its header without rows.
  const configs = data?.findCanopyConfigs?.filter(notNullish) ?? [];
  // Nobody imports what the search has put out of sight.
  const chosen = configs.find(({ canopyID }) => canopyID === chosenID);
  const current = configs.find(({ canopyID }) => canopyID === specification.simulationModels?.canopyId);
  // If the write rejects, `onRequested` isn't reached and nobody follows a request that doesn't
  // exist. The click handler swallows the rejection, so it doesn't surface as an unhandled one.
  const ask = async () => {
    // The ticked config supplies both the version and the source reference. The status message is
    // added for a power unit alone: for other types the spread of `false` adds no key.
    const answer = await add({
      record: {
        status: 'QUEUED',
        simulationService: 'CANOPY',
        simType: 'MODEL_REQUEST',
        requesterID: getUserID(),
        specificationID: specification._id,
        version: chosen?.simVersion,
        sourceReferenceID: chosen?.canopyID,
        ...(modelType === 'POWER_UNIT' && { statusMessage: powerUnitStatus }),
      },
    });
    // A missing id is passed on as undefined, never as null. For useModelArrival that means there
    // is nothing to follow.
    onRequested?.(answer.addSimResult?.recordId ?? undefined);
  };
  return (
    <div className="flex flex-col gap-2 text-left">
      <p className="min-h-5 text-strong">
        {current && `Current config: ${current.name} (${current.canopyID})`}
        {data && !current && 'No canopy model selected'}
      </p>
      <div className="flex items-center gap-2">
        <StyledInput
          placeholder="Search..."
          aria-label="Search"
          value={text}
          onChange={({ currentTarget }) => setText(currentTarget.value)}
        />
        <Button primary disabled={!chosen || add.isPending} onClick={() => ask().catch(() => {})}>
          Import
        </Button>
      </div>
      <div className="min-h-6 text-muted">
        {(isPending || isPlaceholderData) && <LoadingIndicator inline text="Loading available configs from canopy" />}
        {isError && <WarningMessage condensed isFullWidth text="Unable to load the configs from canopy" />}
        {data &&
          !isPlaceholderData &&
          'Select a model from the table and click import. Afterwards you can close the popup again.'}
      </div>
      <Table_default hideShadow>
        <TableHeader>
          <TableHeaderItem>
            <span className="flex items-center gap-1">
              Selected
              <Icon icon={Info} size={12} content={'Once selected, click "import" to add the simulation'} />
            </span>
          </TableHeaderItem>
          {['Name', 'Document ID', 'Sim Version', 'Updated At'].map((label) => (
            <TableHeaderItem key={label}>{label}</TableHeaderItem>
          ))}
        </TableHeader>
        <TableBody>
          {configs.map((config) => (
            <TableRow key={config.canopyID}>
              <TableDataCell>
                <StyledCheckBox
                  aria-label={`Select ${config.name}`}
                  checked={config === chosen}
                  onChange={() => choose(config === chosen ? undefined : config.canopyID)}
                />
              </TableDataCell>
              <TableDataCell>{config.name}</TableDataCell>
              <TableDataCell>{config.canopyID}</TableDataCell>
              <TableDataCell>{config.simVersion}</TableDataCell>
              <TableDataCell>{config.updatedAt}</TableDataCell>
            </TableRow>
          ))}
        </TableBody>
      </Table_default>
    </div>
  );
}
