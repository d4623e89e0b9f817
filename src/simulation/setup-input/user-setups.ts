import { isLater } from '../../analysis/data/isLater.ts';
import { mayDeleteSimResult } from '../../analysis/tree/mayDeleteSimResult.ts';
import { whenSaved } from '../../api/edits/edits.ts';
import { fetcher } from '../../api/fetcher.ts';
import { CopyCarSetupDocument } from '../../api/generated/operations/CopyCarSetup.ts';
import { GetPersonUserSimulationSettingsDocument } from '../../api/generated/operations/GetPersonUserSimulationSettings.ts';
import { RemoveCarSetupDocument } from '../../api/generated/operations/RemoveCarSetup.ts';
import { RemoveManySimResultsByIdDocument } from '../../api/generated/operations/RemoveManySimResultsById.ts';
import { UpdateMeDocument } from '../../api/generated/operations/UpdateMe.ts';
import { present } from '../../domain/guards.ts';
import { logger } from '../../frame/base/log.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { readSlots } from '../data/reads.ts';
import { newSetupSlot, type SetupSlot } from '../data/slots.ts';

/** Changes which setups the signed-in person tries things on. Those that were made on other machines stay. */
async function changeUserSetups(change: (ids: string[]) => string[]) {
  const { person } = await fetcher(GetPersonUserSimulationSettingsDocument, { id: getUserID() ?? '' })();
  if (!person) throw new Error('Your profile could not be read');
  const userDefinedSetupIDs = change(present(person.userSimulationSettings?.userDefinedSetupIDs));
  await fetcher(UpdateMeDocument, { record: { userSimulationSettings: { userDefinedSetupIDs } } })();
}

/** With all that was tried on it: nothing else leads there. */
async function deleteWithResults(setupID: string) {
  const { results } = await readSlots({ runSheetIDs: [], setupIDs: [setupID] });
  const own = results.filter(mayDeleteSimResult).map(({ _id }) => _id);
  if (own.length > 0) await fetcher(RemoveManySimResultsByIdDocument, { arr: own })();
  await fetcher(RemoveCarSetupDocument, { id: setupID })();
}

export async function removeUserSetup(setupID: string) {
  await changeUserSetups((ids) => ids.filter((id) => id !== setupID));
  await deleteWithResults(setupID);
}

/** Whether nobody has changed a copy since it was made: then it is no loss. What was typed there a moment ago counts. */
export async function isAsCopied({ setupID, copiedAt }: SetupSlot): Promise<boolean> {
  await whenSaved(setupID);
  try {
    const { setups } = await readSlots({ runSheetIDs: [], setupIDs: [setupID] });
    return !setups.length || (!!copiedAt && !isLater(setups[0].updatedAt, copiedAt));
  } catch {
    // Then the person is asked.
    return false;
  }
}

type Copy = { srcID: string; index: number; replaced: SetupSlot | null };

/** Copies a setup for a slot. The one that stands there is deleted when its successor is there, and not before. */
export async function copyToUserSetup({ srcID, index, replaced }: Copy): Promise<SetupSlot> {
  // What was typed a moment ago belongs to the copy.
  await whenSaved(srcID);
  const newTitle = `User simulation setup ${index + 1} for ${getUserID()}`;
  const { copyCarSetup } = await fetcher(CopyCarSetupDocument, { srcID, newTitle })();
  const setupID = copyCarSetup?.newSetupID;
  if (!setupID) throw new Error('The server has made no copy.');
  try {
    await changeUserSetups((ids) => [...ids.filter((id) => id !== replaced?.setupID), setupID]);
  } catch (error) {
    await fetcher(RemoveCarSetupDocument, { id: setupID })().catch(() => {});
    throw error;
  }
  const { setups } = await readSlots({ runSheetIDs: [], setupIDs: [setupID] });
  if (replaced)
    deleteWithResults(replaced.setupID).catch((error) => logger.error('A replaced setup could not be deleted', error));
  logger.log('Setup copied');
  return { ...newSetupSlot(setupID, index), copiedAt: setups[0]?.updatedAt };
}
