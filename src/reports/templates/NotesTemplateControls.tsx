/*
 * Lets the user pick a notes template, draft an event's notes from it, save the event's notes as a
 * new template and delete the picked one. The picked id lives in local storage and is checked
 * against the loaded list before the select shows it. Picking a template does not select it at
 * once: its id waits as pending while a dialog asks for the pages, and becomes the selection once
 * the draft is written. Saving selects the new template, and deleting goes back to none.
 */
import { useMemo, useState } from 'react';
import { useAddReportNotesTemplateMutation } from '../../api/generated/operations/AddReportNotesTemplate.ts';
import { useDraftNotesFromTemplateMutation } from '../../api/generated/operations/DraftNotesFromTemplate.ts';
import { useGetReportNotesTemplatesQuery } from '../../api/generated/operations/GetReportNotesTemplates.ts';
import { useReport_NotesQuery } from '../../api/generated/operations/Report_Notes.ts';
import { useReport_RemoveReportNotesTemplateMutation } from '../../api/generated/operations/Report_RemoveReportNotesTemplate.ts';
import type { GetReportNotesTemplatesQuery } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { present } from '../../domain/guards.ts';
import { sortByName } from '../../domain/sorting.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { IconButton } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { Save, Trash2 } from '../../ui/icons.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { notesOf, reportNotePageLabels, reportNotePages } from '../notes/report-notes.ts';
import { NameDialog } from './NameDialog.tsx';

/**
 * Untitled templates get a numbered name by their place in the list after empty entries are
 * dropped, so an untitled second one shows as "New report note template 2". The raw title stays
 * beside it, because the check for taken names must compare with what is stored and not with this
 * stand-by name.
 */
const templatesOf = ({ reportNotesTemplates }: GetReportNotesTemplatesQuery) =>
  present(reportNotesTemplates).map(({ _id, title }, index) => ({
    _id,
    title,
    name: title || `New report note template ${index + 1}`,
  }));

/** Notes that reports begin with: an event's are made of them, and they of an event's. */
export function NotesTemplateControls({ eventID }: { eventID: string | null }) {
  const { data: templates } = useGetReportNotesTemplatesQuery(undefined, { select: templatesOf });
  // May hold the id of a template that has since been deleted, so nothing should use it without
  // looking at isKnown.
  const [selected, select] = useLocalStorage<string>('report.uiState.selectedNotesTemplateId', '');
  // The template picked but not yet applied. Cancelling the draft dialog leaves the stored
  // selection as it was.
  const [pending, setPending] = useState<string>();
  // Sorts a copy, since sort works in place and would reorder the list that the query hands out.
  const options = useMemo(
    () => [
      { label: '-- No Notes Template --', value: '' },
      ...[...(templates ?? [])].sort(sortByName).map(({ _id, name }) => ({ label: name, value: _id })),
    ],
    [templates],
  );
  // Also false while the templates are loading, which keeps the delete button disabled until the
  // id is found in the list.
  const isKnown = templates?.some(({ _id }) => _id === selected) ?? false;

  const remove = useWrite({
    useMutation: useReport_RemoveReportNotesTemplateMutation,
    failed: 'Failed to delete the notes template',
    refresh: ['GetReportNotesTemplates'],
  });
  const drafting = useDialog((dialog) => (
    <DraftNotesDialog {...dialog} eventID={eventID} templateID={pending ?? ''} onDrafted={() => select(pending)} />
  ));
  const saving = useDialog((dialog) => (
    <SaveNotesTemplateDialog
      {...dialog}
      eventID={eventID ?? ''}
      titles={(templates ?? []).map(({ title }) => title)}
      onSaved={select}
    />
  ));
  const removing = useDialog(({ open, setOpen }) => (
    <ModalConfirm
      title="Remove currently selected notes template"
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Delete reports note template"
      onConfirm={async () => {
        // The removal is awaited first: if it rejects, the selection stays and the dialog remains
        // open.
        await remove({ id: selected });
        select('');
        setOpen(false);
      }}
    />
  ));

  return (
    <div className="flex items-center gap-1">
      <PlainCustomSelect
        select="single"
        label="Notes template"
        labelPosition="before"
        className="w-76"
        labelClassName="w-26"
        options={options}
        value={isKnown ? selected : ''}
        loading={!templates}
        onChoose={(id) => {
          // Going back to no template changes no notes, so it needs no dialog. Otherwise the id is
          // set before the dialog opens, because the dialog drafts from pending.
          if (!id) return select('');
          setPending(id);
          drafting.open();
        }}
      />
      <IconButton icon={Save} label="Save as report notes template" disabled={!eventID} onClick={saving.open} />
      <IconButton
        icon={Trash2}
        label="Remove current report notes template"
        disabled={!isKnown}
        onClick={removing.open}
      />
      {drafting.dialog}
      {saving.dialog}
      {removing.dialog}
    </div>
  );
}

interface DialogProps {
  open: boolean;
  setOpen: (open: boolean) => void;
}
interface DraftNotesDialogProps extends DialogProps {
  eventID: string | null;
  templateID: string;
  onDrafted: () => void;
}

function DraftNotesDialog({ open, setOpen, eventID, templateID, onDrafted }: DraftNotesDialogProps) {
  // Starts with the full list of pages ticked. With none ticked the save button is disabled.
  const [pages, setPages] = useState<readonly string[]>(reportNotePages);
  const draft = useWrite({
    useMutation: useDraftNotesFromTemplateMutation,
    failed: 'Unable to draft the notes',
    refresh: ['report_notes'],
  });
  return (
    <ModalConfirm
      title="Draft notes from template"
      open={open}
      setOpen={setOpen}
      confirmButtonLabel={draft.isPending ? 'Drafting...' : 'Draft notes'}
      disableSaveButton={!pages.length}
      onConfirm={async () => {
        // Unticking a page and ticking it again moves it to the end of pages. Filtering the fixed
        // list instead sends them in page order, whatever the order of the clicks.
        await draft({
          eventID: eventID ?? '',
          notesTemplateId: templateID,
          pages: reportNotePages.filter((page) => pages.includes(page)),
        });
        // Makes the template the selected one, so it must come after the write: a draft that
        // rejects leaves the earlier selection.
        onDrafted();
        setOpen(false);
      }}
    >
      <p>Select which pages to apply the template to. Existing notes on those pages will be replaced.</p>
      <div className="mx-auto mt-3 flex w-fit flex-col items-start">
        {reportNotePages.map((page) => (
          <StyledCheckBox
            key={page}
            label={reportNotePageLabels[page]}
            checked={pages.includes(page)}
            onChange={() => setPages(pages.includes(page) ? pages.filter((one) => one !== page) : [...pages, page])}
          />
        ))}
      </div>
    </ModalConfirm>
  );
}

interface SaveNotesTemplateDialogProps extends DialogProps {
  eventID: string;
  /**
   * As stored, with null for a template without a title. Such a one never counts as taken.
   */
  titles: readonly (string | null)[];
  onSaved: (id: string) => void;
}

function SaveNotesTemplateDialog({ eventID, titles, onSaved, ...dialog }: SaveNotesTemplateDialogProps) {
  const { data } = useReport_NotesQuery({ eventID });
  const add = useWrite({
    useMutation: useAddReportNotesTemplateMutation,
    failed: (reason) => reason || 'Failed to save note template',
    refresh: ['GetReportNotesTemplates'],
  });
  // Ignores case and the spaces around the typed name: " wet race" is taken if "Wet Race" exists.
  const isTaken = (name: string) => titles.some((title) => title?.toLowerCase() === name.trim().toLowerCase());
  return (
    <NameDialog
      {...dialog}
      title="Save as Note Template"
      label="Template Name"
      validate={(name) => {
        if (!name.trim()) return 'Template name is required';
        return isTaken(name) ? 'A note template with this name already exists' : undefined;
      }}
      confirmButtonLabel="Save Template"
      onSubmit={async (name) => {
        // A page without notes is written as null and not left out, so the record has an entry for
        // each page.
        const pageOf = (page: (typeof reportNotePages)[number]) =>
          data?.reportNotes?.[page] ? { notes: notesOf(data.reportNotes, page) } : null;
        const pages = Object.fromEntries(reportNotePages.map((page) => [page, pageOf(page)]));
        // The name dialog hands over the name as typed, so it is trimmed here, just as the check
        // for taken names trims it.
        const { addReportNotesTemplate } = await add({ record: { title: name.trim(), ...pages } });
        // Selects the new template. Until the refreshed list contains its id, the select goes on
        // showing none.
        if (addReportNotesTemplate?.recordId) onSaved(addReportNotesTemplate.recordId);
      }}
    />
  );
}
