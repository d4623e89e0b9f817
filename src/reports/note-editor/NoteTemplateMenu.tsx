/*
 * Offers the templates of the note's mode in a menu, with an entry that saves the note as a new
 * one. Picking a template only remembers it, which opens the question about overwriting. On
 * confirmation the templates are fetched again, and the text goes to the parent through onApply if
 * the template still exists.
 */
import { fetcher } from '../../api/fetcher.ts';
import {
  GetSessionDebriefTemplatesDocument,
  useGetSessionDebriefTemplatesQuery,
} from '../../api/generated/operations/GetSessionDebriefTemplates.ts';
import { queryClient } from '../../api/queryClient.ts';
import { present } from '../../domain/guards.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { useOpeningOf } from '../../ui/dialog/useOpening.ts';
import { Save } from '../../ui/icons.ts';
import { Menu, type MenuEntry } from '../../ui/Menu.tsx';
import type { NoteContent } from './note-content.ts';
import { SaveDebriefTemplateDialog } from './SaveDebriefTemplateDialog.tsx';
import { useReadFailure } from './useReadFailure.ts';

interface NoteTemplateMenuProps {
  content: NoteContent;
  /** Puts a template's text in place of the note's. */
  onApply: (text: string) => void;
}

/** Texts that notes begin with: one takes the note's place, or is made of it. */
export function NoteTemplateMenu({ content, onApply }: NoteTemplateMenuProps) {
  const { mode } = content;
  // The answer counts as fresh for 60,000 ms, so an editor opened within a minute uses it without
  // another request. An invalidation ends that early.
  const templates = useGetSessionDebriefTemplatesQuery({ mode }, { staleTime: 60_000 });
  useReadFailure(templates.isError, 'Failed to get the templates');
  // Typed down to the id, so that apply can't use the possibly outdated text from the menu's list.
  const [pending, setPending] = useOpeningOf<{ _id: string }>();
  const save = useDialog((dialog) => <SaveDebriefTemplateDialog {...dialog} row={content} />);

  const listed = present(templates.data?.sessionDebriefs?.items).map(
    (template, index): MenuEntry => ({
      title: template.title || 'Unnamed Template',
      first: index === 0,
      onClick: () => setPending(template),
    }),
  );
  // Stands in until the first answer. After a failure the query is no longer pending, so this
  // entry goes and only "Save as new" is left if nothing was read before.
  const loading: MenuEntry[] = templates.isPending ? [{ title: 'Loading templates', first: true, disabled: true }] : [];

  // If the fetch fails, nothing after it runs: the note keeps its text, and the handler at
  // onConfirm shows the error.
  async function apply() {
    // Somebody may have deleted it since the menu was opened.
    const { sessionDebriefs } = await fetcher(GetSessionDebriefTemplatesDocument, { mode })();
    const template = present(sessionDebriefs?.items).find(({ _id }) => _id === pending?._id);
    setPending(undefined);
    void queryClient.invalidateQueries({ queryKey: ['GetSessionDebriefTemplates'] });
    // A template without a text is still applied and leaves the note empty.
    if (template) onApply(template.text ?? '');
    else showErrorNotification('Somebody has deleted this template. The note stays as it is.');
  }

  return (
    <>
      <Menu
        align="start"
        trigger={<IconButton icon={Save} label="Template" />}
        entries={[{ title: 'Save as new', onClick: save.open }, ...listed, ...loading]}
      />
      <ModalConfirm
        open={!!pending}
        setOpen={() => setPending(undefined)}
        confirmButtonLabel="overwrite"
        onConfirm={() => apply().catch(() => showErrorNotification('Failed to get the templates'))}
      >
        By selecting the template you will <b>overwrite</b> the content in the note
      </ModalConfirm>
      {save.dialog}
    </>
  );
}
