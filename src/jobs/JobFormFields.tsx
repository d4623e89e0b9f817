import { TreeFormRow } from '../records/TreeFormRow.tsx';
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';
import { jobPriorityOptions } from './job-priorities.ts';
import { useJobPersons } from './useJobPersons.ts';

/** The fields of a job in a dialog. One types what is to be done at once; the rest can stay. */
export function JobFormFields({ indexLabel, hasPriority = true }: { indexLabel: string; hasPriority?: boolean }) {
  const { data, isError } = useJobPersons();
  return (
    <>
      <InputFormField name="index" label={indexLabel} as="number" />
      <InputFormField name="description" label="Description" required autoFocus />
      {hasPriority && (
        <InputFormField name="priority" label="Priority" as="select" required>
          {jobPriorityOptions.map(({ value, label }) => (
            <option key={value} value={value}>
              {label}
            </option>
          ))}
        </InputFormField>
      )}
      <TreeFormRow name="assigneeIDs" label="Assign People" data={data} isError={isError} />
    </>
  );
}
