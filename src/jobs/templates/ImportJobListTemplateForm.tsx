/*
 * Turns a chosen JSON file into a new job-list template under the title typed beside it. The
 * file's text is held in state and parsed only on submit; then the record is sent, and success
 * empties both fields. After a failure they are kept, and the titles on the server are looked up
 * to tell a taken name from other reasons.
 */
import { isPlainObject } from 'es-toolkit';
import { type FormEvent, useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { useAddTemplateJobListMutation } from '../../api/generated/operations/AddTemplateJobList.ts';
import { GetTemplateJobListsInfoDocument } from '../../api/generated/operations/GetTemplateJobListsInfo.ts';
import type { CreateOneTemplateJobListInput } from '../../api/generated/types.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { useWrite } from '../../api/useWrite.ts';
import { showErrorNotification, showFailure } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';
import { Input } from '../../ui/Input.tsx';
import { ImportFromFileButton } from '../../ui/upload/ImportFromFileButton.tsx';
import { templateQueries } from './template-dialogs.tsx';

/**
 * Stored titles are trimmed for the comparison, so `title` must come in trimmed as well. Case
 * counts.
 */
async function isTaken(title: string) {
  const { templateJobLists } = await fetcher(GetTemplateJobListsInfoDocument)();
  return !!templateJobLists?.items?.some((template) => template?.title?.trim() === title);
}

function readJobList(text: string): CreateOneTemplateJobListInput | undefined {
  try {
    const list = JSON.parse(text);
    // Valid JSON such as `[]`, `null` or `3` is no job list either. The fields of an object aren't
    // checked here.
    return isPlainObject(list) ? list : undefined;
  } catch {
    return undefined;
  }
}

/** Makes a template of a job-list file, under a name of its own. */
export function ImportJobListTemplateForm() {
  const [file, setFile] = useState<{ name: string; text: string }>();
  const [title, setTitle] = useState('');
  const [mustRename, setMustRename] = useState(false);
  const add = useWrite({
    useMutation: useAddTemplateJobListMutation,
    done: 'Template created',
    // Said below, where it is known whether the name is to blame.
    failed: null,
    refresh: templateQueries,
  });

  async function submit(event: FormEvent) {
    event.preventDefault();
    const name = title.trim();
    // A title of blanks satisfies `required` in the browser, but is empty once trimmed and stops
    // here.
    if (!file || !name) return;
    const list = readJobList(file.text);
    if (!list) return showFailure(`${file.name} is no job list`);
    // The title comes after the spread, so that it replaces the one in the file.
    const record: CreateOneTemplateJobListInput = { ...list, title: name };
    try {
      await add({ record });
      setFile(undefined);
      setTitle('');
    } catch (error) {
      // If the lookup fails too, the name counts as free, and the reason of the first error is
      // shown rather than that of the second.
      if (!(await isTaken(name).catch(() => false)))
        return showFailure('Unable to import the job list', reasonOf(error));
      setMustRename(true);
      showErrorNotification(`Title of the Joblist is already existing. Please Rename ${name}`);
    }
  }
  return (
    <form onSubmit={submit} className="flex flex-wrap items-start gap-2">
      <ImportFromFileButton
        accepts=".json"
        autoWidth
        onReaderLoad={({ target }, { name }) => setFile({ name, text: String(target?.result ?? '') })}
      >
        {file?.name ?? 'Choose a file'}
      </ImportFromFileButton>
      <div className="w-80">
        <Input
          aria-label="Job List Name"
          placeholder="Job List Name"
          required
          state={mustRename ? 'error' : 'idle'}
          value={title}
          onChange={(event) => {
            setTitle(event.target.value);
            // The mark belongs to the refused title, so the first change takes it away.
            setMustRename(false);
          }}
        />
        {mustRename && (
          <p role="alert" className="text-2xs text-error">
            Please set a unique title for your Joblist Template
          </p>
        )}
      </div>
      <Button type="submit" isLoading={add.isPending} disabled={!file || add.isPending}>
        Import
      </Button>
    </form>
  );
}
