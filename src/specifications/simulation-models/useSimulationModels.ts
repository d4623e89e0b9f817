/*
 * Gives the simulation models of the open version from its form, together with a way to store
 * them. A write goes through `useMergedWrite`: it gets the list as the person found it and the
 * list as they want it, and reads the server's current one to join them. After that the form takes
 * over the server's newest list, so that the screen shows what others have added, too.
 */
import { useUpdateCustomSimulationModelsMutation } from '../../api/generated/operations/UpdateCustomSimulationModels.ts';
import { notNullish } from '../../domain/guards.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { recordInput } from '../fields/record-input.ts';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { chassisSpecQueries, readChassisSpec } from '../version/chassis-spec.ts';
import type { SimulationModel } from './simulation-model.ts';

const verbs = { created: 'create', updated: 'update', deleted: 'delete' };

interface Models {
  customSimulationModels: readonly SimulationModel[];
}

/**
 * The models of the version on the screen, with copies that aren't stored yet, and what stores all of them at once. What
 * others have changed meanwhile stays. Draw `question` beside the list.
 */
export function useSimulationModels(action: keyof typeof verbs) {
  const { id, data } = useChassisSpecContext();
  const { value, onChange } = useStatefulField('customSimulationModels');
  // From the form, so unsaved copies are in it, while `stored` below has just what the version was
  // loaded with.
  const models: readonly SimulationModel[] = (value ?? []).filter(notNullish);
  const stored = modelsIn(data);
  // The single changes are ignored, because the mutation takes the complete merged list.
  const { save, question } = useMergedWrite<Models, Parameters<Mutate>[0]>({
    read: async () => modelsIn(await readChassisSpec(id)),
    variables: (_changes, { customSimulationModels }) => ({
      id,
      currentChassisSpecId: id,
      customSimulationModels: recordInput([...customSimulationModels]),
    }),
    useMutation: useUpdateCustomSimulationModelsMutation,
    done: `Custom Simulation Models ${action} successfully`,
    failed: `Unable to ${verbs[action]} Custom Simulation Models`,
    refresh: chassisSpecQueries,
  });
  /** `known` is what the server had when the person began. */
  async function store(next: readonly SimulationModel[], known = stored) {
    // Nothing was stored, so the form keeps its list and the caller learns of it by the false.
    if (!(await save(known, { customSimulationModels: next }))) return false;
    // The write has succeeded by now. If reading again fails, the form stays as it is, and the
    // result is still true.
    const newest = await readChassisSpec(id).catch(() => null);
    if (newest) onChange(modelsIn(newest).customSimulationModels);
    return true;
  }
  // The form's `onChange` is cast to the type of this one field.
  return { models, stored, setModels: onChange as (next: readonly SimulationModel[]) => void, store, question };
}

type Mutate = ReturnType<typeof useUpdateCustomSimulationModelsMutation>['mutateAsync'];

/**
 * Brings a spec to the shape that is merged. No spec, or one with no list, gives an empty list,
 * and null entries are dropped.
 */
const modelsIn = (spec: { customSimulationModels: readonly (SimulationModel | null)[] | null } | null): Models => ({
  customSimulationModels: (spec?.customSimulationModels ?? []).filter(notNullish),
});
