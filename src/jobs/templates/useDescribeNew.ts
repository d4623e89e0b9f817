import { flushSync } from 'react-dom';
import { useFormContext } from 'react-hook-form';
import type { TemplateForm } from './job-list-template.ts';

/** One types at once what a new job or sub-task is: its description has the focus, and the first key replaces it. */
export function useDescribeNew() {
  const { setFocus } = useFormContext<TemplateForm>();
  return (path: `jobs.${number}` | `jobs.${number}.subTasks.${number}`, add: () => void) => {
    // The field has to be there.
    flushSync(add);
    setFocus(`${path}.description`, { shouldSelect: true });
  };
}
