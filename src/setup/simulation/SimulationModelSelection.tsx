/*
 * Lists the custom models as checkboxes over a selection that the parent owns. Every change hands
 * the parent a new array, and the old one is never altered.
 */
import { isEqual } from 'es-toolkit';
import type { CustomSimulationModelVars } from '../../api/generated/types.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';

export type SimulationModel = CustomSimulationModelVars;

export const modelTitle = ({ name, version }: Pick<SimulationModel, 'name' | 'version'>) => `${name} - ${version}`;

interface SimulationModelSelectionProps {
  simulationModels: SimulationModel[];
  modelsToRun: SimulationModel[];
  setModelsToRun: (models: SimulationModel[]) => void;
}

export const SimulationModelSelection = ({
  simulationModels,
  modelsToRun,
  setModelsToRun,
}: SimulationModelSelectionProps) => (
  <fieldset className="flex flex-col">
    <legend className="text-xs text-muted">Select Models</legend>
    {simulationModels.map((model) => {
      // Models are compared by content, so a selection survives the list being fetched anew. With
      // A and B chosen, others is [B] for A: shorter than the selection, hence checked. Unchecking
      // A passes on [B], and checking C appends it at the end.
      const others = modelsToRun.filter((one) => !isEqual(one, model));
      return (
        <StyledCheckBox
          key={modelTitle(model)}
          label={modelTitle(model)}
          checked={others.length < modelsToRun.length}
          onChange={({ target }) => setModelsToRun(target.checked ? [...modelsToRun, model] : others)}
        />
      );
    })}
    {!simulationModels.length && <span className="text-muted">No models assigned to setup</span>}
  </fieldset>
);
