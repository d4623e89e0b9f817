import { useWatch } from 'react-hook-form';
import { CanopyModelButton } from '../../canopy/CanopyModelButton.tsx';
import { ImportSimulationModelFromJson } from '../../canopy/ImportSimulationModelFromJson.tsx';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';

interface ModelImportsProps {
  isCreation: boolean;
  modelType: 'EXT_KINEMATICS' | 'INT_KINEMATICS';
  /** Where the form has the models. */
  models: string;
}

/** Where the simulation of these kinematics comes from. The outside service needs a record to send its model to. */
export function ModelImports({ isCreation, modelType, models }: ModelImportsProps) {
  const { isReadOnly } = useChassisSpecContext();
  const [_id, simulationModels] = useWatch({ name: ['_id', models] });
  if (isReadOnly) return null;
  return (
    <div className="flex justify-end gap-2">
      {!isCreation && (
        <CanopyModelButton
          modelType={modelType}
          specification={{ _id, simulationModels }}
          hasModel={!!simulationModels?.canopy}
        />
      )}
      <ImportSimulationModelFromJson target={models} />
    </div>
  );
}
