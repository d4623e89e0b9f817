import { useMemo } from 'react';
import { useFormState } from 'react-hook-form';
import { useGetBasicPersonListQuery } from '../../api/generated/operations/GetBasicPersonList.ts';
import type { GetBasicPersonListQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import type { TemplateForm } from './job-list-template.ts';

const personsOf = ({ people }: GetBasicPersonListQuery) => (people?.items ?? []).filter(notNullish);

/** Everybody but the drivers, and those drivers who have a job in the template already. */
export function useTemplateAssignees() {
  const { data, isLoading } = useGetBasicPersonListQuery(undefined, { select: personsOf });
  const { defaultValues } = useFormState<TemplateForm>();
  const options = useMemo(() => {
    const known = new Set(
      defaultValues?.jobs?.flatMap((job) => [job, ...(job?.subTasks ?? [])].flatMap((task) => task?.assigneeIDs ?? [])),
    );
    return (data ?? [])
      .filter(({ _id, role }) => role !== 'DRIVER' || known.has(_id))
      .map(({ _id, name }) => ({ value: _id, label: name ?? '' }));
  }, [data, defaultValues]);
  return { options, isLoading };
}
