/*
 * Edits one job of the template form along with the list of its sub-tasks. The sub-tasks are a
 * field array under `jobs.<index>`, while the job itself belongs to the array of the parent, so
 * removing the job is handed up through `onRemove` and removing a sub-task is done here. Both
 * kinds are drawn with the same field row, told apart only by the base path.
 */
import { useRef, useState } from 'react';
import { useFieldArray, useFormContext } from 'react-hook-form';
import { IconButton } from '../../ui/Button.tsx';
import { ListPlus } from '../../ui/icons.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { newTask, type TemplateForm } from './job-list-template.ts';
import { TemplateJobFields } from './TemplateJobFields.tsx';
import { useDescribeNew } from './useDescribeNew.ts';

/** A job of a template with its sub-tasks. */
export function TemplateJobEditor({ index, onRemove }: { index: number; onRemove: () => void }) {
  const { control, getValues } = useFormContext<TemplateForm>();
  const { fields, append, remove } = useFieldArray({ control, name: `jobs.${index}.subTasks` });
  // Kept outside the form, so the tick is not stored with the template and each job has its own.
  const [carriesOver, setCarriesOver] = useState(false);
  const describe = useDescribeNew();
  const adder = useRef<HTMLButtonElement>(null);
  // Append puts the sub-task last, so its place is the present count: with two under job 0, the
  // path is `jobs.0.subTasks.2` and the index 2. The assignees are read at the click, so they are
  // those the job has then.
  const add = () =>
    describe(`jobs.${index}.subTasks.${fields.length}`, () =>
      append(newTask('New Sub-task', fields.length, carriesOver ? getValues(`jobs.${index}.assigneeIDs`) : []), {
        shouldFocus: false,
      }));
  return (
    <section aria-label={`Job ${index + 1}`} className="flex flex-col gap-1 py-2">
      <h3 className="text-xs font-semibold text-strong">Job {index + 1}</h3>
      <div className="flex items-start gap-2">
        <TemplateJobFields basePath={`jobs.${index}`} removeLabel={`Remove job ${index + 1}`} onRemove={onRemove} />
        <IconButton ref={adder} icon={ListPlus} label="Add a sub-task" isBesideField className="mt-6" onClick={add} />
        <StyledCheckBox
          label="+ People"
          tooltip="Carry over current assignees to new sub-tasks"
          className="mt-5"
          checked={carriesOver}
          onChange={() => setCarriesOver(!carriesOver)}
        />
      </div>
      {fields.length > 0 && (
        <div className="ml-6 flex flex-col gap-1 border-l border-line pl-3">
          <span className="text-xs text-muted">Sub Tasks</span>
          {fields.map(({ id }, place) => (
            <TemplateJobFields
              key={id}
              basePath={`jobs.${index}.subTasks.${place}`}
              removeLabel={`Remove sub-task ${place + 1}`}
              onRemove={() => {
                // Focus has to move first: the pressed button leaves the page with its row.
                adder.current?.focus({ preventScroll: true });
                remove(place);
              }}
            />
          ))}
        </div>
      )}
    </section>
  );
}
