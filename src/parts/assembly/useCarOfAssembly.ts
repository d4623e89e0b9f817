import { fetcher } from '../../api/fetcher.ts';
import { GetAssemblyForEditAssemblyPageDocument } from '../../api/generated/operations/GetAssemblyForEditAssemblyPage.ts';
import { useApiQuery } from '../../api/hooks.ts';
import { type Assembly, assemblyOf, isChassis } from './assembly.ts';

/** Climbs from what an assembly is built into up to the car; null where there is none. */
async function readCarAbove(firstID: string): Promise<string | null> {
  const seen = new Set<string>();
  for (let id: string | null | undefined = firstID; id && !seen.has(id); ) {
    seen.add(id);
    const above: Assembly | undefined = assemblyOf(
      (await fetcher(GetAssemblyForEditAssemblyPageDocument, { id })()).assembly,
    );
    if (above && isChassis(above)) return above._id;
    id = above?.parentID;
  }
  return null;
}

/** The id of the car that an assembly is, or is built into. A spare is in none. */
export function useCarOfAssembly(assembly: Assembly): string | null | undefined {
  const parentID = isChassis(assembly) ? null : assembly.parentID;
  const { data } = useApiQuery<string | null, string | null>(
    ['GetAssembliesForAssemblyTree', { above: parentID }],
    () => readCarAbove(parentID ?? ''),
    { enabled: !!parentID },
  );
  return isChassis(assembly) ? assembly._id : parentID && data;
}
