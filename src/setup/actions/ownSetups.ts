import { fetcher } from '../../api/fetcher.ts';
import { GetPersonInfoDocument } from '../../api/generated/operations/GetPersonInfo.ts';
import { RemoveCarSetupDocument } from '../../api/generated/operations/RemoveCarSetup.ts';
import { UpdateMeDocument } from '../../api/generated/operations/UpdateMe.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';

/** What shows a person's own setups. */
export const ownSetupQueries = ['GetPersonInfo', 'GetPersonInfoForProfilePage', 'GetBasicPersonList'] as const;

/** Changes which setups are the signed-in person's own. The server takes the list whole, so it is read just before. */
export async function changeOwnSetups(change: (setupIDs: string[]) => string[]) {
  const { person } = await fetcher(GetPersonInfoDocument, { id: getUserID() ?? '' })();
  if (!person) throw new Error('Your profile could not be read');
  const setupIDs = person.userSetups?.flatMap((setup) => setup?._id ?? []) ?? [];
  await fetcher(UpdateMeDocument, { record: { userSetupIDs: change(setupIDs) } })();
}

/** Puts a setup that was just made among the person's own, or takes it back: nobody would find it again. */
export async function addOwnSetup(setupID: string) {
  try {
    await changeOwnSetups((setupIDs) => [...setupIDs, setupID]);
  } catch (error) {
    await fetcher(RemoveCarSetupDocument, { id: setupID })().catch(() => {});
    throw error;
  }
}
