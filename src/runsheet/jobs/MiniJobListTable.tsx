import { useState } from 'react';
import type { JobVars } from '../../api/generated/types.ts';
import { Button } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableRow,
} from '../../ui/grid/PlainTable.tsx';
import { useRunSheetContext } from '../data/RunSheetContext.tsx';
import { JobDoneCheckbox } from './JobDoneCheckbox.tsx';

const actions = ['Add Job', 'Import JobList', 'Delete All Jobs'];

export const MiniJobListTable = ({ jobs }: { jobs: readonly JobVars[] }) => (
  <>
    <Actions />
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
            <TableDataCell
              className={cn(job.closedAt ? 'text-muted line-through' : !job.acknowledgedAt && 'text-success')}
            >
              {job.description}
            </TableDataCell>
          </TableRow>
        ))}
      </TableBody>
    </Table_default>
  </>
);

/** Their dialogs belong to the job list, which doesn't exist so far. */
function Actions() {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const [asked, setAsked] = useState<string>();
  if (!isEditable) return null;
  return (
    <div className="flex flex-wrap gap-2 px-2 pb-2 print:hidden">
      {actions.map((action) => (
        <Button key={action} condensed onClick={() => setAsked(action)}>
          {action}
        </Button>
      ))}
      <ModalConfirm
        title={asked}
        open={!!asked}
        setOpen={() => setAsked(undefined)}
        onConfirm={() => setAsked(undefined)}
        confirmButtonLabel="OK"
        primaryButton
        removeCancelButton
      >
        Not built yet
      </ModalConfirm>
    </div>
  );
}
