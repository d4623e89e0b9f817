import { xor } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { GetAssemblyForEditAssemblyPageDocument } from '../../api/generated/operations/GetAssemblyForEditAssemblyPage.ts';
import { GetPackageForPackageEditPageByIdDocument } from '../../api/generated/operations/GetPackageForPackageEditPageById.ts';
import { GetPartInstanceByIdDocument } from '../../api/generated/operations/GetPartInstanceById.ts';
import { GetRunSheetIDsForAllJobsPageDocument } from '../../api/generated/operations/GetRunSheetIDsForAllJobsPage.ts';
import type { FilterFindManyRunSheetInput } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import {
  changesSpecification,
  FROM_PART,
  FROM_SETUP,
  type Item,
  type Move,
  namesParts,
  TO_PART,
  TO_SETUP,
} from './move.ts';

interface Build {
  subAssemblyIDs: string[];
  runSheetIDs: string[];
  /** The parts of the whole car, each as often as it stands there. */
  partIDs: string[];
}

async function readOne(id: string) {
  const { assembly } = await fetcher(GetAssemblyForEditAssemblyPageDocument, { id })();
  return assembly && 'carSetup' in assembly ? assembly : undefined;
}

const partsIn = (found: Awaited<ReturnType<typeof readOne>>): string[] =>
  present(present(found?.nestedPartInstances).map(({ partID }) => partID));

/** What an assembly is built of, and the runs of its car: also one whose setup was deleted. */
async function readAssembly(id: string): Promise<Build> {
  const found = await readOne(id);
  const subAssemblyIDs = present(found?.subAssemblyIDs);
  if (found && 'parentID' in found && found.parentID)
    return { ...(await readAssembly(found.parentID)), subAssemblyIDs };
  // A run that names no car has that of its setup. One that has another setup by now is none of this car.
  const setupID = found && 'carSetupID' in found ? found.carSetupID : undefined;
  const runSheetIDs = await findRuns({
    OR: [
      { chassisAssemblyID: id },
      ...(setupID ? [{ setupID, _operators: { chassisAssemblyID: { exists: false } } }] : []),
    ],
  });
  return { subAssemblyIDs, runSheetIDs, partIDs: partsIn(found) };
}

export async function inAssembly(id: string, text: string, later?: string): Promise<Move[]> {
  return [{ runSheetIDs: (await readAssembly(id)).runSheetIDs, text, later }];
}

export const added = (partID: string, parentID: string) => change(parentID, null, partID);

export async function atPlace(id: string, newPartID: string | null): Promise<Move[]> {
  const { partID = null, parentID } = (await fetcher(GetPartInstanceByIdDocument, { id })()).partInstance ?? {};
  return parentID && partID !== newPartID ? change(parentID, partID, newPartID) : [];
}

/** A car may name a part at two places. While one of them is left, the part is on the car. */
async function change(parentID: string, before: string | null, after: string | null): Promise<Move[]> {
  const { runSheetIDs, partIDs } = await readAssembly(parentID);
  const comes = after && !partIDs.includes(after);
  const goes = before && partIDs.indexOf(before) === partIDs.lastIndexOf(before);
  return comes || goes ? [{ runSheetIDs, text: comes ? TO_PART : FROM_PART }] : [];
}

export async function withSubAssemblies(id: string, after: readonly string[]): Promise<Move[]> {
  const { subAssemblyIDs: before, runSheetIDs } = await readAssembly(id);
  const moved = xor(before, after);
  // One that was made a moment ago has no parts yet.
  const parts = await Promise.all(moved.map(async (one) => partsIn(await readOne(one))));
  if (!parts.flat().length) return [];
  const hasNew = after.some((one) => !before.includes(one));
  return [{ runSheetIDs, text: `${hasNew ? 'go to' : 'are taken from'} the parts of the sub-assembly` }];
}

export async function withPackage(id: string, setupIDs: string[]): Promise<Move[]> {
  const { package: found } = await fetcher(GetPackageForPackageEditPageByIdDocument, { id })();
  return withItems(present(found?.items), setupIDs);
}

export async function withItems(items: readonly Item[], setupIDs: string[]): Promise<Move[]> {
  const hasParts = namesParts(items);
  if (!hasParts && !changesSpecification(items)) return [];
  const { changesParts } = await import('./changes-parts.ts');
  const areConcerned = await Promise.all(setupIDs.map((id) => changesParts(id, items)));
  const concerned = setupIDs.filter((_, place) => areConcerned[place]);
  const text = hasParts ? 'go to the parts of the package' : 'are taken from the parts whose specification changes';
  return concerned.length ? inSetups(concerned, text) : [];
}

const findRuns = async (filter: FilterFindManyRunSheetInput) => {
  const { runSheets } = await fetcher(GetRunSheetIDsForAllJobsPageDocument, { filter })();
  return present(runSheets?.items).map(({ _id }) => _id);
};

export const inSetups = async (ids: string[], text: string): Promise<Move[]> => [
  { runSheetIDs: await findRuns({ _operators: { setupID: { in: ids } } }), text },
];

/** The run gives up the car that it has, also one whose setup was deleted. Without one it only gets what was on the car. */
export const replaced = async (runSheetID: string, text: string, setupID?: string): Promise<Move[]> => [
  {
    runSheetIDs: await findRuns({
      _id: runSheetID,
      _operators: { setupID: { ne: setupID } },
      OR: [{ _operators: { setupID: { exists: true } } }, { _operators: { chassisAssemblyID: { exists: true } } }],
    }),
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
