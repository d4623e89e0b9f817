import { fetcher } from '../../api/fetcher.ts';
import { GetAssemblyForEditAssemblyPageDocument } from '../../api/generated/operations/GetAssemblyForEditAssemblyPage.ts';
import { GetPackageForPackageEditPageByIdDocument } from '../../api/generated/operations/GetPackageForPackageEditPageById.ts';
import { GetPartInstanceByIdDocument } from '../../api/generated/operations/GetPartInstanceById.ts';
import { GetRunSheetIDsForAllJobsPageDocument } from '../../api/generated/operations/GetRunSheetIDsForAllJobsPage.ts';
import type { FilterFindManyRunSheetInput } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { FROM_PART, FROM_SETUP, type Move, TO_PART, TO_SETUP, textOfItems } from './move.ts';

/** What an assembly is built of, and the runs of its car: also one whose setup was deleted. */
async function readAssembly(id: string): Promise<{ subAssemblyIDs: string[]; runSheetIDs: string[] }> {
  const { assembly } = await fetcher(GetAssemblyForEditAssemblyPageDocument, { id })();
  const found = assembly && 'carSetup' in assembly ? assembly : undefined;
  const subAssemblyIDs = present(found?.subAssemblyIDs);
  if (found && 'parentID' in found && found.parentID)
    return { subAssemblyIDs, runSheetIDs: (await readAssembly(found.parentID)).runSheetIDs };
  const runSheetIDs = await findRuns({ chassisAssemblyID: id });
  return { subAssemblyIDs, runSheetIDs: present([...runSheetIDs, found?.carSetup?.runSheetID]) };
}

export async function inAssembly(id: string, text: string, later?: string): Promise<Move[]> {
  return [{ runSheetIDs: (await readAssembly(id)).runSheetIDs, text, later }];
}

export async function atPlace(id: string, newPartID: string | null): Promise<Move[]> {
  const { partID = null, parentID } = (await fetcher(GetPartInstanceByIdDocument, { id })()).partInstance ?? {};
  return parentID && partID !== newPartID ? inAssembly(parentID, newPartID ? TO_PART : FROM_PART) : [];
}

export async function withSubAssemblies(id: string, after: readonly string[]): Promise<Move[]> {
  const { subAssemblyIDs: before, runSheetIDs } = await readAssembly(id);
  const hasNew = after.some((one) => !before.includes(one));
  if (!hasNew && before.every((one) => after.includes(one))) return [];
  return [{ runSheetIDs, text: `${hasNew ? 'go to' : 'are taken from'} the parts of the sub-assembly` }];
}

export async function withPackage(id: string, setupIDs: string[]): Promise<Move[]> {
  const { package: found } = await fetcher(GetPackageForPackageEditPageByIdDocument, { id })();
  const text = textOfItems(present(found?.items));
  return text ? inSetups(setupIDs, text) : [];
}

const findRuns = async (filter: FilterFindManyRunSheetInput) => {
  const { runSheets } = await fetcher(GetRunSheetIDsForAllJobsPageDocument, { filter })();
  return present(runSheets?.items).map(({ _id }) => _id);
};

export const inSetups = async (ids: string[], text: string): Promise<Move[]> => [
  { runSheetIDs: await findRuns({ _operators: { setupID: { in: ids } } }), text },
];

/** The run gives up the setup that it has. One that has none yet only gets what was on the car. */
export const replaced = async (runSheetID: string, text: string, setupID?: string): Promise<Move[]> => [
  {
    runSheetIDs: await findRuns({ _id: runSheetID, _operators: { setupID: { exists: true, ne: setupID } } }),
    text,
  },
];

/** Other runs that have the setup lose it. */
export async function assigned(setupID: string | null, runSheetID: string | null): Promise<Move[]> {
  const [ofRun, left] = await Promise.all([
    runSheetID ? replaced(runSheetID, setupID ? TO_SETUP : FROM_SETUP, setupID ?? undefined) : [],
    setupID ? findRuns({ setupID, _operators: { _id: { ne: runSheetID } } }) : [],
  ]);
  return [...ofRun, { runSheetIDs: left, text: FROM_SETUP }];
}
