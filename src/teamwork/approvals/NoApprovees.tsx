/*
 * Stands in for the approval grids when there is nothing to group them by, and points to the page
 * where assignees are set.
 */
import { personsPaths } from '../../frame/base/paths.ts';
import { usePageOpener } from '../../frame/usePageOpener.ts';
import { Button } from '../../ui/Button.tsx';
import { Users } from '../../ui/icons.ts';

export function NoApprovees() {
  // Can be missing, in which case the text stands without a button rather than with one that does
  // nothing.
  const openPersons = usePageOpener()(personsPaths.getIndexPath());
  return (
    <div className="flex flex-col items-center gap-2 py-16 text-center">
      <Users size={32} aria-hidden className="text-muted" />
      <h2 className="text-md font-semibold text-strong">No timetrack assignees</h2>
      <p className="text-muted">Get started by assigning a user to you as a timetracker.</p>
      {openPersons && (
        <Button className="mt-2" onClick={openPersons}>
          Adjust Assignees
        </Button>
      )}
    </div>
  );
}
