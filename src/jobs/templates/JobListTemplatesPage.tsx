/*
 * Lists the job-list templates in a table whose rows are templates and, folded below them, their
 * jobs. `templateRows` makes the flat rows from the query's answer, and the ids in `expandedIDs`
 * decide through the grid's external filter which jobs are seen. Templates can be exported, and
 * new ones come from the dialog or from a file in the header.
 */
import type { ColDef, ICellRendererParams, IRowNode } from 'ag-grid-community';
import { useMemo, useState } from 'react';
import { useGetTemplateJobListsQuery } from '../../api/generated/operations/GetTemplateJobLists.ts';
import { getRole } from '../../frame/base/loginChecks.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { RecordPage } from '../../records/listPage.tsx';
import { RecordTable } from '../../records/RecordTable.tsx';
import { baseExpandCellRenderer } from '../../ui/grid/Expand.tsx';
import { downloadJobList, templateFile } from '../job-list-file.ts';
import { SubtaskCountIcon } from '../SubtaskCountIcon.tsx';
import { ImportJobListTemplateForm } from './ImportJobListTemplateForm.tsx';
import {
  CreateJobListTemplateModal,
  DeleteJobListTemplateModal,
  EditJobListTemplateModal,
} from './template-dialogs.tsx';
import { type TemplateRow, templateRows } from './template-rows.ts';

/**
 * A template's own row has no `parentGroupID`, so its cell stays empty.
 */
const DescriptionCell = ({ data }: ICellRendererParams<TemplateRow>) =>
  data?.parentGroupID && (
    <div className="flex h-full items-center gap-2">
      <span className="truncate">{data.description}</span>
      <SubtaskCountIcon subTaskIDsLength={data.subTasks ?? 0} />
    </div>
  );

/**
 * The title cell is passed in because its renderer needs the setter of the page's state.
 */
const columnsWith = (titleCell: ColDef<TemplateRow>['cellRenderer']): ColDef<TemplateRow>[] => [
  { field: 'jobListTemplateTitle', flex: 1, minWidth: 200, cellRenderer: titleCell },
  { field: 'description', flex: 3, minWidth: 200, sortable: false, cellRenderer: DescriptionCell },
  { field: 'index', width: 70, sortable: false },
  { field: 'priority', width: 120, sortable: false },
  { field: 'Assignees', width: 200, sortable: false },
];

/** Only a template can be changed; its jobs are changed in it. */
const actionsOf = ({ template }: TemplateRow) => {
  // A job's row names both handlers as undefined, whereas a template's row leaves them out unless
  // the role below supplies them.
  if (!template) return { onEditClick: undefined, onDeleteClick: undefined };
  return {
    onExport: () => downloadJobList(`${template.title} JobExport.json`, templateFile(template)),
    ...(getRole() === 'MANAGEMENT' && {
      onEditClick: () =>
        showErrorNotification('You have the role management which does not allow you to edit templates'),
    }),
  };
};

/**
 * The filter is on from the start: with nothing expanded it has to hide the jobs.
 */
const isFolding = () => true;

/** The lists of jobs that a run can begin with. */
export function JobListTemplatesPage() {
  // `templateRows` is the same function on each render, so the rows are worked out again only when
  // the data changes.
  const rows = useGetTemplateJobListsQuery(undefined, { select: templateRows });
  const [expandedIDs, setExpandedIDs] = useState<string[]>([]);
  // The initializer runs once, so the columns keep their identity when a row is unfolded.
  const [columns] = useState(() => columnsWith(baseExpandCellRenderer(setExpandedIDs)));
  // The ids reach the grid this way, since the columns don't change with them. With `['t1']`, the
  // jobs whose `parentGroupID` is t1 pass the filter, as does every template.
  const context = useMemo(() => ({ expandedIDs }), [expandedIDs]);
  return (
    <RecordPage title="Job List Templates" header={<ImportJobListTemplateForm />}>
      <RecordTable<TemplateRow>
        rows={rows}
        columns={columns}
        context={context}
        isExternalFilterPresent={isFolding}
        doesExternalFilterPass={({ data }: IRowNode<TemplateRow>) =>
          !data?.parentGroupID || expandedIDs.includes(data.parentGroupID)
        }
        addText="Add Job List Template"
        emptyText="No job list templates created yet!"
        AddModal={CreateJobListTemplateModal}
        EditModal={EditJobListTemplateModal}
        DeleteConfirmation={DeleteJobListTemplateModal}
        actions={actionsOf}
      />
    </RecordPage>
  );
}
