/*
 * Draws the inputs for a single job or sub-task, bound to the surrounding form by a base path.
 * Every input name is that path plus a field, such as `jobs.1.subTasks.0.priority`, so one
 * component serves both levels. Values go straight into the form; only the removal goes back to
 * the caller. The index has an error line because an emptied number is refused by the schema,
 * whereas an empty description passes.
 */
import { useFormContext } from 'react-hook-form';
import { FieldError } from '../../records/FieldError.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { SelectFieldMultiple, SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { Trash2 } from '../../ui/icons.ts';
import { jobPriorityOptions } from '../job-priorities.ts';
import type { TemplateForm } from './job-list-template.ts';
import { useTemplateAssignees } from './useTemplateAssignees.ts';

/**
 * Copied before it is reversed, since `reverse` works in place and would turn the shared list
 * round for everyone else who imports it.
 */
const priorities = [...jobPriorityOptions].reverse();

interface TemplateJobFieldsProps {
  /** Where the job or sub-task stands in the form. */
  basePath: `jobs.${number}` | `jobs.${number}.subTasks.${number}`;
  /** "Remove job 2" */
  removeLabel: string;
  /**
   * The caller holds the field array, so it alone can take the entry out.
   */
  onRemove: () => void;
}

/** One line of a template. */
export function TemplateJobFields({ basePath, removeLabel, onRemove }: TemplateJobFieldsProps) {
  // Needs a form provider above it, as there is no `control` prop.
  const { control } = useFormContext<TemplateForm>();
  const { options, isLoading } = useTemplateAssignees();
  return (
    <div className="flex min-w-0 flex-1 items-start gap-2">
      <div className="w-16">
        <NumberField control={control} name={`${basePath}.index`} label="Index" step={1} />
        <FieldError name={`${basePath}.index`} />
      </div>
      <div className="min-w-40 flex-[2]">
        <TextField control={control} name={`${basePath}.description`} label="Description" />
      </div>
      <div className="w-28">
        <SelectFieldSingle control={control} name={`${basePath}.priority`} label="Priority" options={priorities} />
      </div>
      <div className="min-w-40 flex-1">
        <SelectFieldMultiple
          control={control}
          name={`${basePath}.assigneeIDs`}
          label="Assignees"
          options={options}
          loading={isLoading}
        />
      </div>
      <IconButton
        icon={Trash2}
        label={removeLabel}
        isBesideField
        className="mt-6 enabled:hover:text-error"
        onClick={onRemove}
      />
    </div>
  );
}
