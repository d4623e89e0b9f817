import { keepPreviousData } from '@tanstack/react-query';
import { useMemo } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { GetAssembliesForAssemblyTreeDocument } from '../../api/generated/operations/GetAssembliesForAssemblyTree.ts';
import { useApiQuery } from '../../api/hooks.ts';
import { queryClient } from '../../api/queryClient.ts';
import { type Assembly, assemblyOf, hasContent, subAssembliesOf } from './assembly.ts';

const none: Assembly[] = [];

const contentOf = (assemblies: readonly Assembly[]) =>
  assemblies.flatMap((assembly) => subAssembliesOf(assembly).filter(hasContent)).map(({ _id }) => _id);

/** Reads what is built into an assembly, one request for each level. */
async function readTree(firstIDs: readonly string[]) {
  const found = new Map<string, Assembly>();
  const asked = new Set<string>();
  for (let ids = firstIDs; ids.length; ) {
    for (const id of ids) asked.add(id);
    const { assemblies } = await fetcher(GetAssembliesForAssemblyTreeDocument, {
      ids: [...ids],
      perPage: ids.length,
    })();
    const level: Assembly[] = [];
    for (const item of assemblies?.items ?? []) {
      const assembly = assemblyOf(item);
      if (!assembly) continue;
      level.push(assembly);
      found.set(assembly._id, assembly);
      // Its own page then opens at once.
      queryClient.setQueryData(['GetAssemblyForEditAssemblyPage', { id: assembly._id }], { assembly: item });
    }
    ids = [...new Set(contentOf(level))].filter((id) => !asked.has(id));
  }
  return [...found.values()];
}

/** The assembly with all that is built into it, by id. What is empty is left out. */
export function useAssemblyTree(root: Assembly): ReadonlyMap<string, Assembly> {
  const ids = [...new Set(contentOf([root]))].sort();
  const { data = none } = useApiQuery<Assembly[], Assembly[]>(
    ['GetAssembliesForAssemblyTree', { id: root._id, ids }],
    () => readTree(ids),
    // While another part is being added, the others stay.
    { enabled: ids.length > 0, placeholderData: keepPreviousData },
  );
  return useMemo(() => {
    const isThere = new Set<string>();
    const below = new Map(data.map((assembly) => [assembly._id, assembly]));
    // The last answer may still hold what was taken out.
    const keep = (assembly: Assembly | undefined) => {
      if (!assembly || isThere.has(assembly._id)) return;
      isThere.add(assembly._id);
      for (const { _id } of subAssembliesOf(assembly)) keep(below.get(_id));
    };
    keep(root);
    return new Map([[root._id, root], ...[...below].filter(([id]) => isThere.has(id) && id !== root._id)]);
  }, [root, data]);
}
