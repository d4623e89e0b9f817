import { useQueryClient } from '@tanstack/react-query';
import { useUpdateMeMutation } from '../../api/generated/operations/UpdateMe.ts';
import { useWrite } from '../../api/useWrite.ts';
import type { TyreViewConfig } from './view-config.ts';

/** What shows the colours. */
const queries = ['GetPersonViewConfig', 'GetPersonTyreColors'];

type Answer = { person?: { viewConfig?: object | null } | null };

const withConfig = (config: object) => (answer?: Answer) =>
  answer?.person && { ...answer, person: { ...answer.person, viewConfig: { ...answer.person.viewConfig, ...config } } };

/** Changes how the signed-in person wants tyres coloured. Every grid shows it at once, before the server has it. */
export function useUpdateViewConfig() {
  const cache = useQueryClient();
  const update = useWrite({
    useMutation: (options) =>
      useUpdateMeMutation({
        ...options,
        async onMutate({ record: { viewConfig } }) {
          await Promise.all(queries.map((name) => cache.cancelQueries({ queryKey: [name] })));
          for (const name of queries) cache.setQueriesData({ queryKey: [name] }, withConfig(viewConfig ?? {}));
        },
        // Read in the middle of several quick changes, the colours would jump back and forth.
        async onSettled() {
          if (cache.isMutating({ mutationKey: ['UpdateMe'] }) > 1) return;
          await Promise.all(queries.map((name) => cache.invalidateQueries({ queryKey: [name] })));
        },
      }),
    failed: 'Unable to save the tyre colours',
  });
  return async ({ tyreMileageColors, tyreCompoundColors, ...switches }: Partial<TyreViewConfig>) => {
    const viewConfig = {
      ...switches,
      ...(tyreMileageColors && { tyreMileageColors: [...tyreMileageColors] }),
      ...(tyreCompoundColors && { tyreCompoundColors: [...tyreCompoundColors] }),
    };
    // The user knows of a failure, and sees again what is stored.
    await update({ record: { viewConfig } }).catch(() => {});
  };
}
