/*
 * Imports the jobs of a chosen template into the current run sheet. `TemplateField` offers the
 * templates and reports whether one is chosen, which enables saving. `save` then hands the
 * template and the latest run sheet to `importTemplate`, which names the template on the run sheet
 * before it adds the jobs. A template without jobs changes nothing and swaps the form for a
 * notice.
 */
import { useState } from 'react';
import { fetcher } from '../api/fetcher.ts';
import { AddJobListToRunsheetFromTemplateDocument } from '../api/generated/operations/AddJobListToRunsheetFromTemplate.ts';
import { GetTemplateJobListByIdDocument } from '../api/generated/operations/GetTemplateJobListById.ts';
import { useGetTemplateJobListsInfoQuery } from '../api/generated/operations/GetTemplateJobListsInfo.ts';
import { UpdateRunsheetDocument } from '../api/generated/operations/UpdateRunsheet.ts';
import type { GetTemplateJobListsInfoQuery } from '../api/generated/types.ts';
import { sendChange } from '../api/sendChange.ts';
import { inSteps, useWrite } from '../api/useWrite.ts';
import { notNullish } from '../domain/guards.ts';
import { logger } from '../frame/base/log.ts';
import { showSuccessNotification } from '../frame/base/notifications.tsx';
import { useLatestRunSheet } from '../runs/data/RunSheetContext.tsx';
import { dataStateText } from '../ui/DataState.tsx';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../ui/stateful-form/ModalForm.tsx';
import { useStatefulField } from '../ui/stateful-form/StatefulForm.tsx';
import { jobsOfTemplate } from './template-jobs.ts';

const templatesOf = ({ templateJobLists }: GetTemplateJobListsInfoQuery) =>
  (templateJobLists?.items ?? []).filter(notNullish);

/**
 * What one import needs, gathered before anything is written, so that a failure can be undone.
 */
interface Import {
  templateID: string;
  runSheetID: string;
  /** The template that the run sheet names before. */
  formerID?: string | null;
}

/**
 * Without a template it sends an explicit null, so a run sheet that named none before gets null
 * back when an import fails.
 */
const chooseTemplate = (id: string, selectedJobListTemplateID: string | null | undefined) =>
  fetcher(UpdateRunsheetDocument, { id, record: { selectedJobListTemplateID: selectedJobListTemplateID ?? null } })();

/** Adds the jobs of a template to a run, and answers whether there were any. */
async function importTemplate({ templateID, runSheetID, formerID }: Import): Promise<boolean> {
  // Read at import time, since the template may have been deleted after the list of choices was
  // loaded.
  const { templateJobList } = await fetcher(GetTemplateJobListByIdDocument, { id: templateID })();
  if (!templateJobList) throw new Error('This job list template does not exist any more');
  const records = jobsOfTemplate(runSheetID, templateJobList.jobs);
  // Must stay ahead of the first write: an empty template then leaves the run sheet naming its
  // former one.
  if (!records.length) return false;
  // Two separate requests follow each other here, so the second can fail after the first has gone
  // through; the catch below makes up for that.
  await chooseTemplate(runSheetID, templateID);
  try {
    await sendChange(AddJobListToRunsheetFromTemplateDocument, { records });
  } catch (error) {
    // Later runs would otherwise carry on a list that this one never had.
    await chooseTemplate(runSheetID, formerID).catch((reason) => logger.error('The template was not put back', reason));
    // The caller gets the error of the import itself, even when putting the template back failed
    // too, as that is only logged.
    throw error;
  }
  return true;
}

interface ImportJobListModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
}

/** Takes the jobs of a template over into the run sheet around it. */
export function ImportJobListModal({ open, setOpen }: ImportJobListModalProps) {
  const latest = useLatestRunSheet();
  // Kept out here because `disableSave` is set on the form from outside, while the field's value
  // lives within it.
  const [isChosen, setChosen] = useState(false);
  // Decides which of the two dialogs shows: the form while false, the notice once an import found
  // no jobs.
  const [isEmpty, setEmpty] = useState(false);
  const add = useWrite({ useMutation: inSteps(importTemplate), failed: 'Unable to import the job list' });

  async function save({ templateID }: { templateID: string }) {
    // Asked for on saving, not on rendering, so the import works with the run sheet as it is by
    // then.
    const { runSheet } = latest();
    if (!runSheet) return false;
    // Has to be taken before the import, which overwrites it.
    const formerID = runSheet.selectedJobListTemplateID;
    // False means that the template had no jobs, so neither the success message nor the closing
    // follows.
    if (!(await add({ templateID, runSheetID: runSheet._id, formerID }))) return setEmpty(true);
    showSuccessNotification('Job list added to run sheet');
    setOpen(false);
  }
  // Ignores the value it is given: whether the notice is confirmed or dismissed, it ends the whole
  // import.
  const close = () => setOpen(false);
  return (
    <>
      <ModalForm
        title="Import JobList"
        open={open && !isEmpty}
        setOpen={setOpen}
        initialValues={{ templateID: '' }}
        disableSave={!isChosen}
        onSubmit={save}
      >
        <TemplateField setChosen={setChosen} />
      </ModalForm>
      <ModalConfirm
        open={open && isEmpty}
        setOpen={close}
        onConfirm={close}
        confirmButtonLabel="OK"
        primaryButton
        removeCancelButton
      >
        Selected Template does not contain jobs.
      </ModalConfirm>
    </>
  );
}

/**
 * A component of its own, as `useStatefulField` needs the form around it. The blank option exists
 * only while nothing is chosen, so one can change the choice but not go back to none; it also
 * carries the text for loading, an error or an empty list.
 */
function TemplateField({ setChosen }: { setChosen: (isChosen: boolean) => void }) {
  const { data, isError } = useGetTemplateJobListsInfoQuery(undefined, { select: templatesOf });
  const { value, onChange } = useStatefulField('templateID');
  return (
    <InputFormField
      name="templateID"
      label="Job List Template"
      as="select"
      onChange={(event) => {
        // The form's own handler has to run as well, or the choice would enable saving without
        // reaching the submitted values.
        onChange(event);
        setChosen(!!event.target.value);
      }}
    >
      {!value && <option value="">{data?.length ? '\u00a0' : dataStateText({ data, isError }, 'No templates')}</option>}
      {data?.map(({ _id, title }) => (
        <option key={_id} value={_id}>
          {title}
        </option>
      ))}
    </InputFormField>
  );
}
