import type { Context } from '../context.ts';
import type { Fields, Stored } from '../store.ts';
import { find, update } from '../write.ts';
import { draftsWith, iterationsOf, ownVersion } from './specification-versions.ts';

/** A request without a setup is for the model of a specification, or of the power unit that its message names. */
export const isForSpecification = ({ simType, specificationID, carSetupID }: Fields): boolean =>
  simType === 'MODEL_REQUEST' && !!specificationID && !carSetupID;

/**
 * Puts the model that was asked for into its specification. If that has been released since, the draft gets it. Throws
 * where there is no place for it any more.
 */
export function storeModel(context: Context, request: Stored, model: Fields) {
  const { specificationID, sourceReferenceID, statusMessage } = request;
  const specification = find(context, 'AnySpecification', specificationID);
  const withModel = (record: Fields | undefined) => ({
    simulationModels: { ...record?.simulationModels, canopy: model, canopyId: sourceReferenceID },
  });
  const target = targetOf(context, specification);
  if (specification.type === 'CHASSIS' && statusMessage) {
    const powerUnits: Fields[] = target.powerUnits ?? [];
    if (!powerUnits.some(({ name }) => name === statusMessage))
      throw new Error(`There is no power unit "${statusMessage}"`);
    const changed = powerUnits.map((unit) => (unit.name === statusMessage ? { ...unit, ...withModel(unit) } : unit));
    update(context, 'AnySpecification', target._id, { powerUnits: changed });
  } else if (specification.type === 'KINEMATICS_EXTERNAL') {
    const [first, ...others]: Fields[] = target.kinematicsExternalModels ?? [];
    const kinematicsExternalModels = [{ ...first, ...withModel(first) }, ...others];
    update(context, 'AnySpecification', target._id, { kinematicsExternalModels });
  } else {
    update(context, 'AnySpecification', target._id, withModel(target));
  }
}

function targetOf(context: Context, specification: Stored): Stored {
  const { store } = context;
  if (specification.type === 'CHASSIS')
    return iterationsOf(store, specification).find(({ released }) => !released) ?? specification;
  const [draft] = draftsWith(store, specification);
  if (!draft) throw new Error(`"${specification.name ?? ''}" is in no draft any more`);
  return ownVersion(context, draft, specification);
}
