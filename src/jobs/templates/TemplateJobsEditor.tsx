/*
 * Lists the jobs of the template and adds or removes whole jobs, leaving the content of each to
 * its own editor. It owns the `jobs` field array.
 */
import { useRef } from 'react';
import { useFieldArray, useFormContext } from 'react-hook-form';
import { Button } from '../../ui/Button.tsx';
import { newTask, type TemplateForm } from './job-list-template.ts';
import { TemplateJobEditor } from './TemplateJobEditor.tsx';
import { useDescribeNew } from './useDescribeNew.ts';

/** The jobs of the template in the form around. */
export function TemplateJobsEditor() {
  const { control } = useFormContext<TemplateForm>();
  // Rows are keyed by the generated `id`, not by place, so that the others keep their state when
  // one in the middle goes.
  const { fields, append, remove } = useFieldArray({ control, name: 'jobs' });
  const describe = useDescribeNew();
  const adder = useRef<HTMLButtonElement>(null);
  // The add button takes the focus because it stays whatever is removed, even the last job.
  const removeAt = (index: number) => {
    // The button that was pressed goes with its job.
    adder.current?.focus({ preventScroll: true });
    remove(index);
  };
  return (
    <>
      <div className="divide-y divide-line-soft">
        {fields.map(({ id }, index) => (
          <TemplateJobEditor key={id} index={index} onRemove={() => removeAt(index)} />
        ))}
      </div>
      <Button
        ref={adder}
        addsOne
        className="self-start"
        onClick={() =>
          describe(`jobs.${fields.length}`, () =>
            append({ ...newTask('New Job', fields.length), subTasks: [] }, { shouldFocus: false }))
        }
      >
        Add Job
      </Button>
    </>
  );
}
