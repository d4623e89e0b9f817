import { useGetCustomSpecificationByIdQuery } from '../../api/generated/operations/GetCustomSpecificationById.ts';
import { useUpdateSpecificationMutation } from '../../api/generated/operations/UpdateSpecification.ts';
import type { CustomSpecificationItem, UpdateByIdSpecificationInput } from '../../api/generated/types.ts';
import { idInChassisSpec } from '../../domain/chassis-spec-search.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { changedFields } from '../fields/record-input.ts';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { customSpecIn, customSpecQueries, readCustomSpec } from './custom-spec.ts';
import { type CustomSpecValues, customSpecValuesOf, prepareValuesForSubmit } from './custom-spec-form.ts';

/** A custom specification as the version on the screen has it, whichever version of it the id is of. */
export function useCustomSpec(id: string) {
  const { data } = useChassisSpecContext();
  return useGetCustomSpecificationByIdQuery(
    { id: idInChassisSpec(id, data) },
    // Another person's first change of a released one gives it another id.
    { select: customSpecIn, placeholderData: (last) => last },
  );
}

/** Saves what was changed of one. Draw `question` beside the form. */
export function useCustomSpecSave({ _id, adjustableProperties }: CustomSpecificationItem, failed: string) {
  const { id: currentChassisSpecID } = useChassisSpecContext();
  const highest = Math.max(-1, ...(adjustableProperties ?? []).map((property) => property?.index ?? -1));
  return useMergedWrite<
    CustomSpecValues,
    { id: string; currentChassisSpecID: string; record: UpdateByIdSpecificationInput },
    UpdateByIdSpecificationInput
  >({
    read: async () => {
      const stored = await readCustomSpec(currentChassisSpecID, _id);
      return stored && customSpecValuesOf(stored);
    },
    toRecord: (values) => prepareValuesForSubmit(values, highest),
    useMutation: useUpdateSpecificationMutation,
    variables: (changes, whole) => ({ id: _id, currentChassisSpecID, record: changedFields(changes, whole) }),
    done: 'Specification updated',
    failed,
    refresh: customSpecQueries,
  });
}
