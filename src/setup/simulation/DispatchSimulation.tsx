/*
 * Lets a person choose drive files, models, a server and overrides, and sends one custom
 * simulation for each pair of chosen model and setup. The outer component decides between a
 * floating popup and a section in the page, and the panel inside loads the data and does the work.
 * Choices are kept in local storage, so they are narrowed to what is offered now before they are
 * shown or sent. The Canopy buttons are a second way to a simulation: of the choices made here
 * they take only the ambient overrides.
 */
import { isEqual } from 'es-toolkit';
import { type ReactNode, useState } from 'react';
import { useGetCustomControlFieldsQuery } from '../../api/generated/operations/GetCustomControlFields.ts';
import { useGetSimulationModelsForCarSetupQuery } from '../../api/generated/operations/GetSimulationModelsForCarSetup.ts';
import { notNullish } from '../../domain/guards.ts';
import { toSI } from '../../domain/si.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { showErrorNotification, showPrimaryNotification } from '../../frame/base/notifications.tsx';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { Button, IconButton } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { PlainTextarea } from '../../ui/form/PlainTextarea.tsx';
import { StyledPopup } from '../../ui/form/StyledPopup.tsx';
import { RefreshCw } from '../../ui/icons.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { AmbientOverridesInputs } from './AmbientOverridesInputs.tsx';
import { DriveFileTypeFilter } from './DriveFileTypeFilter.tsx';
import { dispatchCustomSimulation } from './dispatchCustomSimulation.ts';
import { driveFileTree, offeredDriveFiles } from './driveFileTree.ts';
import {
  type AmbientConditions,
  ambientNames,
  hasAny,
  isComplete,
  isPossible,
  isValidOverrideJson,
  useOverrides,
} from './options.ts';
import { type BaseSimulation, RunSimButton } from './RunSimButton.tsx';
import { type SimulationModel, SimulationModelSelection } from './SimulationModelSelection.tsx';
import { SimulationServerSelect } from './SimulationServerSelect.tsx';
import { useSimulationServer } from './useSimulationServer.ts';

interface DispatchedSetups {
  setupID?: string | null;
  /** Are simulated as well. */
  additionalSetupIds?: string[];
}

interface DispatchSimulationProps extends DispatchedSetups {
  /** px in the window, where it floats. */
  posX?: number;
  posY?: number;
  /**
   * Called with false when the popup is closed. In the page nothing calls it.
   */
  setShowMenu: (isShown: boolean) => void;
  /** Without it the panel stands in the page, as wide as its place. */
  useAsPopup?: boolean;
}

/**
 * Names the panel in both forms: as heading and accessible label in the page, and as title of the
 * popup.
 */
const title = 'Run New Simulation(s)';

/** Where simulations are put together and sent off. */
export function DispatchSimulation({
  posX = 0,
  posY = 0,
  setShowMenu,
  useAsPopup = true,
  ...setups
}: DispatchSimulationProps) {
  // The popup is anchored to the span below, which exists only after the first render. Kept as
  // state, the element causes another render when it arrives, and that one opens the popup.
  const [place, setPlace] = useState<HTMLElement | null>(null);
  if (!useAsPopup) {
    return (
      <section aria-label={title} className="flex w-full flex-col gap-2">
        <h3 className="font-semibold text-strong">{title}</h3>
        <DispatchPanel {...setups} />
      </section>
    );
  }
  return (
    <>
      <span ref={setPlace} className="fixed" style={{ left: posX + 25, top: posY }} />
      <StyledPopup
        open={!!place}
        floatingPositionRef={place}
        title={title}
        onClose={() => setShowMenu(false)}
        className="max-h-(--available-height) w-96 max-w-(--available-width)"
      >
        <DispatchPanel {...setups} />
      </StyledPopup>
    </>
  );
}

function DispatchPanel({ setupID, additionalSetupIds = [] }: DispatchedSetups) {
  const person = getUserID() ?? '';
  const fields = useGetCustomControlFieldsQuery({ id: person });
  // Isn't sent without a setup. The list of models is then empty, and Run stays disabled.
  const { data } = useGetSimulationModelsForCarSetupQuery({ id: setupID ?? '' }, { enabled: !!setupID });
  const { runSheetID, chassisSpec } = data?.carSetup ?? {};
  // The storage keys name no car, so the panel opens for the next setup with what was chosen for
  // the last one.
  const [types, setTypes] = useLocalStorage<string[]>('customSim.driveFileTypeFilter', []);
  const [storedFileIDs, setFileIDs] = useLocalStorage<string[]>('customSim.selectedSimDriveFileIDs', []);
  const [storedModels, setModels] = useLocalStorage<SimulationModel[]>('customSim.selectedModels', []);
  const [suffix, setSuffix] = useLocalStorage('customSim.suffix', '');
  const { server, hasNone } = useSimulationServer();
  const overrides = useOverrides();
  const { isCustomShown, custom, isAmbientShown, ambient } = overrides;

  // React needs the same hooks in each render, so this early return has to stay below all of them.
  // A failed query without data ends here too.
  if (!fields.data) {
    return <DataState data={undefined} isError={fields.isError} loading="Loading Data For Simulation Dispatch..." />;
  }
  const models = chassisSpec?.customSimulationModels?.filter(notNullish) ?? [];
  // What was chosen for another car, or has changed since, is no model of this one.
  const modelsToRun = storedModels.filter((chosen) => models.some((model) => isEqual(model, chosen)));
  const files = fields.data.allDriveFiles?.items?.filter(notNullish) ?? [];
  const offered = offeredDriveFiles(files, { types, selectedIDs: storedFileIDs });
  // A stored file that is no longer offered is neither shown as chosen nor sent. Its id stays in
  // storage until the next choice replaces the list.
  const driveFileIDs = storedFileIDs.filter((id) => offered.some(({ _id }) => _id === id));
  const isValid = isValidOverrideJson(custom, isCustomShown);
  // Hidden ambient values can't hold up a run, since they aren't sent either.
  const isAirPossible = !isAmbientShown || ambientNames.every((name) => isPossible(name, ambient[name]));
  // The first obstacle that applies becomes the tooltip of the Run button and disables it. With
  // valid overrides and a server but no model it is "Select a model first."; with nothing in the
  // way it is false, and the tooltip reads "Run Simulation". Drive files are no condition.
  const obstacle =
    (!isValid && 'Overrides have json errors.') ||
    (!isAirPossible && 'Correct the ambient overrides first.') ||
    (!server && 'Select a server first.') ||
    (!modelsToRun.length && 'Select a model first.');

  function run() {
    if (!server || !setupID) return;
    // Gaps don't stop the run. If at least one ambient value is set, the object goes along with
    // its gaps, and if none is set, no weather is sent.
    if (isAmbientShown && !isComplete(ambient)) showErrorNotification('Not all ambient overrides are set.');
    showPrimaryNotification('Running simulation requested');
    // JSON.parse throws on malformed text, so this relies on the button being disabled while the
    // overrides are invalid. Overrides that aren't shown add no key at all.
    const changes = {
      ...(isCustomShown && { custom: JSON.parse(custom) }),
      ...(isAmbientShown && hasAny(ambient) && { weather: ambient }),
    };
    const request = { connection: server, driveFileIDs, suffix, overrides: changes };
    // Two models with a setup and two additional ones make six requests. They are started one
    // after the other without waiting for an answer.
    for (const model of modelsToRun)
      for (const _id of [setupID, ...additionalSetupIds])
        void dispatchCustomSimulation({ carSetup: { _id, title: '' }, model, ...request });
  }

  return (
    <div className="flex flex-col gap-3">
      {/* They simulate one setup, which nobody would expect where several are chosen. */}
      {chassisSpec?.canopyVersion && setupID && additionalSetupIds.length === 0 && (
        <CanopyButtons
          record={{ carSetupID: setupID, runSheetID, ...(isAmbientShown && inSI(ambient)) }}
          disabled={!isAirPossible}
        />
      )}
      <Heading>Custom:</Heading>
      <DriveFileTypeFilter driveFileTypeFilter={types} setDriveFileTypeFilter={setTypes} />
      <div className="flex items-end gap-1">
        <div className="min-w-0 flex-1">
          <PlainCustomSelect
            select="multiple"
            label="Select Drive File(s)"
            multipleBadgesLayout="multi-line"
            options={driveFileTree(offered)}
            value={driveFileIDs}
            onChange={setFileIDs}
          />
        </div>
        <IconButton
          icon={RefreshCw}
          label="Click to refresh drive file list"
          disabled={fields.isFetching}
          onClick={() => void fields.refetch()}
        />
      </div>
      <div>
        <span className="text-xs text-muted">Select Server</span>
        <SimulationServerSelect size="form" />
        {hasNone && <p className="text-xs text-muted">Add one to the local connections of your profile.</p>}
      </div>
      <SimulationModelSelection simulationModels={models} modelsToRun={modelsToRun} setModelsToRun={setModels} />
      <Overrides {...overrides} isValid={isValid} />
      <PlainInput label="Enter suffix" value={suffix} onChange={(text) => setSuffix(text)} />
      <Button
        primary
        className="w-full"
        disabled={!!obstacle || !setupID}
        toolTip={obstacle || 'Run Simulation'}
        onClick={run}
      >
        Run
      </Button>
    </div>
  );
}

const Heading = ({ children }: { children: ReactNode }) => <h4 className="font-semibold text-strong">{children}</h4>;

/** null where a value is not set: the run's own weather then counts. */
const inSI = ({ TAmbient, pAmbient, rHumidity }: AmbientConditions) => ({
  TAmbient: TAmbient === null ? null : toSI('TEMPERATURE', TAmbient, 'CELSIUS'),
  pAmbient: pAmbient === null ? null : toSI('PRESSURE', pAmbient, 'MILLIBAR'),
  rHumidity: rHumidity === null ? null : toSI('RATIO', rHumidity, 'PERCENT'),
});

/**
 * Both buttons send the same record and differ only in the type of simulation.
 */
function CanopyButtons({ record, disabled }: { record: BaseSimulation; disabled: boolean }) {
  // The given record is spread last, so a field that it carries wins over the defaults above it.
  const baseAddSimRecord: BaseSimulation = {
    requesterID: getUserID(),
    simulationService: 'CANOPY',
    status: 'QUEUED',
    ...record,
  };
  return (
    <div className="flex items-center gap-1">
      <Heading>Canopy:</Heading>
      <RunSimButton
        baseAddSimRecord={baseAddSimRecord}
        disabled={disabled}
        simType="STEADY_STATE_STRAIGHT_LINE"
        toolTip="Click to request a steady-state straight line simulation from canopy"
      />
      <RunSimButton
        baseAddSimRecord={baseAddSimRecord}
        disabled={disabled}
        simType="STEADY_STATE_LATERAL"
        toolTip="Click to request a steady-state lateral simulation from canopy"
      />
    </div>
  );
}

/**
 * Keeps no state of its own: values and setters come from the hook that the panel calls, so the
 * run reads exactly what is typed here. Unticking a box hides its input, and the panel then leaves
 * those values out. The props follow the return type of the hook, so a change there shows up here.
 */
function Overrides({ isValid, ...overrides }: ReturnType<typeof useOverrides> & { isValid: boolean }) {
  const { isCustomShown, showCustom, custom, setCustom, isAmbientShown, showAmbient, ambient, setAmbient } = overrides;
  return (
    <fieldset className="flex flex-col gap-1">
      <legend className="text-xs text-muted">Model overrides</legend>
      <StyledCheckBox
        label="Show Custom Overrides"
        checked={isCustomShown}
        onChange={({ target }) => showCustom(target.checked)}
      />
      {isCustomShown && (
        <PlainTextarea
          aria-label="Custom overrides"
          rows={4}
          value={custom}
          onChange={setCustom}
          status={isValid ? undefined : 'error'}
          error={isValid ? undefined : 'Overrides have json errors.'}
        />
      )}
      <StyledCheckBox
        label="Show Ambient Overrides"
        checked={isAmbientShown}
        onChange={({ target }) => showAmbient(target.checked)}
      />
      {isAmbientShown && <AmbientOverridesInputs ambientConditions={ambient} setAmbientConditions={setAmbient} />}
    </fieldset>
  );
}
