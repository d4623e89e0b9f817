/*
 * Builds the assignee choices of a template from the list of persons and the form's default
 * values.
 */
import { useMemo } from 'react';
import { useFormState } from 'react-hook-form';
import { usePersons } from '../../records/usePersons.ts';
import type { TemplateForm } from './job-list-template.ts';

/** Everybody but the drivers, and those drivers who have a job in the template already. */
export function useTemplateAssignees() {
  const { data, isLoading } = usePersons();
  const { defaultValues } = useFormState<TemplateForm>();
  // Defaults are read, not current values: a driver just taken off a job can still be chosen
  // again. Without the exception, their ID would have no label.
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
