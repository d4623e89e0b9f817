import { fetcher } from '../../api/fetcher.ts';
import { GetAssemblyForEditAssemblyPageDocument } from '../../api/generated/operations/GetAssemblyForEditAssemblyPage.ts';
import { UpdateAssemblyDocument } from '../../api/generated/operations/UpdateAssembly.ts';
import { sendOnce } from '../../api/sendOnce.ts';
import { present } from '../../domain/guards.ts';
import { logger } from '../../frame/base/log.ts';
import { assemblyOf } from './assembly.ts';
import { readAssembliesAgain } from './assembly-queries.ts';

interface Change {
  parentID: string;
  add?: string;
  remove?: string;
}

/** ms: by then whoever had read the list before this change has written theirs. */
const LATE = 1500;
const TRIES = 10;

const read = async (id: string) =>
  present(assemblyOf((await fetcher(GetAssemblyForEditAssemblyPageDocument, { id })()).assembly)?.subAssemblyIDs);

const isMade = (ids: readonly string[], { add, remove }: Change) =>
  (!add || ids.includes(add)) && (!remove || !ids.includes(remove));

async function make(change: Change): Promise<boolean> {
  const { parentID: id, add, remove } = change;
  for (let count = 0; count < TRIES; count++) {
    const ids = await read(id);
    if (isMade(ids, change)) return count > 0;
    const subAssemblyIDs = [...ids.filter((one) => one !== remove), ...(add && !ids.includes(add) ? [add] : [])];
    await sendOnce(UpdateAssemblyDocument, { id, record: { subAssemblyIDs } }, async () =>
      isMade(await read(id), change),
    );
  }
  throw new Error('Others change this assembly at the same time. Try again.');
}

/**
 * Builds an assembly into another one, or takes it out. The server takes only the whole list, and two people may change it
 * at once: so each reads it right before, looks whether the change is there, and looks once more a moment later.
 */
export async function changeSubAssemblies(change: Change) {
  await make(change);
  setTimeout(async () => {
    try {
      if (await make(change)) void readAssembliesAgain();
    } catch (error) {
      logger.error('A change of an assembly could not be checked', error);
    }
  }, LATE);
}
