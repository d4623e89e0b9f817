/*
 * Decides from the name and variables of a write whether it may move parts on or off a car, before
 * it is sent. `movesOf` picks the look of that name, and the look either gives undefined at once
 * or hands over to a function of `find-moves.ts`, which reads the runs concerned. That module is
 * loaded only when a look needs it.
 */
import type * as api from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { changesSpecification, FROM_PART, type Move, namesParts, TO_ASSEMBLY, TO_PART, TO_SETUP } from './move.ts';

/**
 * Undefined says that there is nothing to look up, so the caller need not wait. A promise of an
 * empty list says that a look was made and found no move.
 */
type Look<Variables> = (variables: Variables) => Promise<Move[]> | undefined;

type Find = typeof import('./find-moves.ts');

/** The look-ups load with the first part that moves. */
async function find<Name extends keyof Find>(name: Name, ...args: Parameters<Find[Name]>): Promise<Move[]> {
  // The cast is needed because TypeScript cannot match the arguments to one function while `Name`
  // is open. The signature of `find` still checks them for each caller.
  const look = (await import('./find-moves.ts'))[name] as (...args: unknown[]) => Promise<Move[]>;
  return look(...args);
}

/** Which writes change what was on the car, by their names, and how to find out whose car it is. */
export const looks = {
  AddPartInstance: ({ record: { partID, parentID } }: api.AddPartInstanceMutationVariables) =>
    partID && parentID ? find('added', partID, parentID) : undefined,
  // Undefined means that the write leaves the part alone, while null takes it off and has to be
  // looked up.
  UpdatePartInstance: ({ id, record }: api.UpdatePartInstanceMutationVariables) =>
    record.partID === undefined ? undefined : find('atPlace', id, record.partID),
  RemovePartInstance: ({ id }: api.RemovePartInstanceMutationVariables) => find('atPlace', id, null),
  ForwardAddPartInstance: ({ chassisAssemblyID }: api.ForwardAddPartInstanceMutationVariables) =>
    find('inAssembly', chassisAssemblyID, TO_PART, TO_PART),
  ForwardUpsertPartInstance({ chassisAssemblyId: id, newPartId }: api.ForwardUpsertPartInstanceMutationVariables) {
    const text = newPartId ? TO_PART : FROM_PART;
    if (newPartId === undefined || !id) return undefined;
    // The later runs get the condition in their text, as in "go to the new part, if the same one
    // is there now".
    return find('inAssembly', id, text, `${text}, if the same one is there now`);
  },
  UpdateAssembly: ({ id, record: { subAssemblyIDs } }: api.UpdateAssemblyMutationVariables) =>
    subAssemblyIDs ? find('withSubAssemblies', id, present(subAssemblyIDs)) : undefined,

  ApplyPackage: ({ packageID, carSetupIDs }: api.ApplyPackageMutationVariables) =>
    find('withPackage', packageID, present(carSetupIDs)),
  ApplyPackageItemsForCopyConfirm(variables: api.ApplyPackageItemsForCopyConfirmMutationVariables) {
    const items = present(variables.packageItems);
    // The items are at hand here, so a package that touches no part is settled without loading the
    // look-ups. `ApplyPackage` has only an ID and must read its package first.
    const isLookedAt = namesParts(items) || changesSpecification(items);
    return isLookedAt ? find('withItems', items, present(variables.carSetupIDs)) : undefined;
  },

  CopyChassisAssembly: ({ newCarSetupID }: api.CopyChassisAssemblyMutationVariables) =>
    find('inSetups', [newCarSetupID], TO_ASSEMBLY),
  UpdateCarSetup({ id, record: { chassisAssemblyID, runSheetID } }: api.UpdateCarSetupMutationVariables) {
    // Null counts too: it takes the setup from its run.
    if (runSheetID !== undefined) return find('assigned', id, runSheetID);
    return chassisAssemblyID === undefined ? undefined : find('inSetups', [id], TO_ASSEMBLY);
  },
  // `id` is the run here and the setup in `UpdateCarSetup`, so the arguments of `assigned` stand
  // the other way round.
  UpdateRunsheet: ({ id, record: { setupID } }: api.UpdateRunsheetMutationVariables) =>
    setupID === undefined ? undefined : find('assigned', setupID, id),
  CopyCarSetup: ({ targetRunSheetID }: api.CopyCarSetupMutationVariables) =>
    targetRunSheetID ? find('replaced', targetRunSheetID, TO_SETUP) : undefined,
  AddCarSetup: ({ record: { runSheetID } }: api.AddCarSetupMutationVariables) =>
    runSheetID ? find('replaced', runSheetID, TO_SETUP) : undefined,
} satisfies Record<string, Look<never>>;

/** Nothing for a write that moves no part. */
export const movesOf = (name: string, variables: unknown): Promise<Move[]> | undefined =>
  Object.hasOwn(looks, name) ? (looks as Record<string, Look<unknown>>)[name](variables) : undefined;
