/*
 * Shows the button for a canopy model and, where the simulation models have a canopy entry, one
 * that removes it. Removal writes simulationModels anew without the canopy keys and refreshes the
 * chassis specification queries.
 */
import { useUpdateSpecificationMutation } from '../../api/generated/operations/UpdateSpecification.ts';
import { useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { Trash2 } from '../../ui/icons.ts';
import { CanopyModelButton } from '../canopy/CanopyModelButton.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { chassisSpecQueries } from '../version/chassis-spec.ts';

/** Asks for the car's simulation model, and takes it out again. Both happen at once, without the editor's Save. */
export function CanopyActions() {
  const { data, isReadOnly } = useChassisSpecContext();
  const update = useWrite({
    useMutation: useUpdateSpecificationMutation,
    failed: 'Unable to remove the canopy model',
    refresh: chassisSpecQueries,
  });
  // Has to stay below the hooks, whose order may not change between renders.
  if (!data) return null;
  const { _id: id, simulationModels } = data;
  // The id tells which one the model is.
  const { canopy, canopyId, ...others } = simulationModels ?? {};
  // The other models are sent along, or they would be lost: { canopy, canopyId, x } becomes { x }.
  // With nothing left beside canopy, the field is set to null rather than {}.
  const remove = () =>
    update.start({
      id,
      currentChassisSpecID: id,
      record: { simulationModels: Object.keys(others).length ? others : null },
    });
  return (
    <>
      <CanopyModelButton modelType="CHASSISSPEC" specification={data} hasModel={!!canopy} />
      {'canopy' in (simulationModels ?? {}) && (
        <Button
          icon={Trash2}
          disabled={isReadOnly || update.isPending}
          toolTip={isReadOnly ? undefined : 'Remove canopy model from spec'}
          onClick={remove}
        >
          Canopy Model
        </Button>
      )}
    </>
  );
}
