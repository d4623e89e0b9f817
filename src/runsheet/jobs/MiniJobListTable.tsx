/*
 * Draws the jobs as rows with a checkbox and a description, under buttons that add, import or
 * delete jobs. The rows and the delete dialog use the same list from the caller, and nothing is
 * kept here but the state of the dialogs. The buttons need an editable run sheet, while the table
 * is shown without that condition.
 */
import type { JobVars } from '../../api/generated/types.ts';
import { AddJobModal } from '../../jobs/AddJobModal.tsx';
import { ImportJobListModal } from '../../jobs/ImportJobListModal.tsx';
import { jobStatus } from '../../jobs/job-status.ts';
import { ManageMultipleJobsModal } from '../../jobs/ManageMultipleJobsModal.tsx';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { Button } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { useOuterDialog } from '../../ui/dialog/OuterDialogs.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableRow,
} from '../../ui/grid/PlainTable.tsx';
import { JobDoneCheckbox } from './JobDoneCheckbox.tsx';

const done = 'text-muted line-through';
/**
 * Indexed by the result of jobStatus, so each status that it can give needs an entry. Closed and
 * cancelled jobs look the same, which is why the row adds the word Cancelled to the latter.
 */
const looks = { Closed: done, Acknowledged: '', Open: 'text-success', Cancelled: done };

export const MiniJobListTable = ({ jobs }: { jobs: readonly JobVars[] }) => (
  <>
    <Actions jobs={jobs} />
    <Table_default hideShadow>
      <TableHeader>
        <TableHeaderItem className="w-24">Open/Close</TableHeaderItem>
        <TableHeaderItem>Job</TableHeaderItem>
      </TableHeader>
      <TableBody>
        {jobs.map((job) => (
          <TableRow key={job._id}>
            <TableDataCell>
              <JobDoneCheckbox job={job} />
            </TableDataCell>
            <TableDataCell>
              <span className={cn(looks[jobStatus(job)])}>{job.description}</span>
              {jobStatus(job) === 'Cancelled' && <span className="pl-2 text-muted">Cancelled</span>}
            </TableDataCell>
          </TableRow>
        ))}
      </TableBody>
    </Table_default>
  </>
);

/**
 * Has its own component so that the context is read, and the dialogs are held, apart from the
 * rows.
 */
function Actions({ jobs }: { jobs: readonly JobVars[] }) {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id);
  // The empty fallback satisfies the type; without a run the buttons are not rendered, so the
  // dialog cannot be opened from here.
  const adding = useOuterDialog((dialog) => <AddJobModal {...dialog} target="JOB" parentID={runSheetID ?? ''} />);
  const importing = useDialog((dialog) => <ImportJobListModal {...dialog} />);
  // Takes the IDs of the whole list, closed and cancelled jobs included. With no jobs the button
  // is disabled, so the dialog is not opened for an empty list.
  const deleting = useDialog((dialog) => (
    <ManageMultipleJobsModal {...dialog} jobIDs={jobs.map(({ _id }) => _id)} action="DELETE" />
  ));
  // Must stay below the hooks: React needs the same hooks in the same order on each render, and
  // isEditable or the run may change while this is mounted.
  if (!isEditable || !runSheetID) return null;
  // The dialogs are rendered inside this element, so they go away with the buttons when the sheet
  // stops being editable.
  return (
    <div className="flex flex-wrap gap-2 px-2 pb-2 print:hidden">
      <Button condensed onClick={adding.open}>
        Add Job
      </Button>
      <Button condensed onClick={importing.open}>
        Import JobList
      </Button>
      <Button condensed disabled={!jobs.length} onClick={deleting.open}>
        Delete All Jobs
      </Button>
      {adding.dialog}
      {importing.dialog}
      {deleting.dialog}
    </div>
  );
}
