/*
 * Reads issue rows from a chosen workbook, lets the person tick some of them and give them common
 * tags, and creates one issue for each ticked row. The ticks are a set of the row objects
 * themselves, so the page and the outcomes of the writes find a row by its identity. The table of
 * rows gets the ticks, the outcomes and the function that changes the ticks through
 * ImportProvider. After an import the ticks are replaced by the refused rows, so a second press
 * sends just those.
 */
import { useState } from 'react';
import { fetcher } from '../api/fetcher.ts';
import { AddIssueDocument } from '../api/generated/operations/AddIssue.ts';
import { reasonOf } from '../api/reasonOf.ts';
import { showErrorNotification, showFailure } from '../frame/base/notifications.tsx';
import { HiddenHeading } from '../frame/HiddenHeading.tsx';
import { useManyWrites } from '../records/useManyWrites.ts';
import { Button } from '../ui/Button.tsx';
import { TreeView } from '../ui/form/TreeView.tsx';
import type { SelectedEntry } from '../ui/form/treeViewSelection.ts';
import { ImportFromFileButton } from '../ui/upload/ImportFromFileButton.tsx';
import { inOrderOfLabels, useIssueTags } from './form/IssueTagsField.tsx';
import { ImportedRows, ImportProvider } from './import/ImportedRows.tsx';
import { type ImportedIssueRow, type IssueWords, readIssueRows } from './import/readIssueRows.ts';
import { useIssueWords } from './import/useIssueWords.ts';
import { showIssues } from './issue.ts';

const issues = (count: number) => `${count} ${count === 1 ? 'issue' : 'issues'}`;

/** Takes issues over from a workbook that was kept outside. */
export function ImportIssuePage() {
  const words = useIssueWords();
  const tags = useIssueTags();
  const [chosenTags, setChosenTags] = useState<SelectedEntry[]>([]);
  const [rows, setRows] = useState<readonly ImportedIssueRow[]>([]);
  const [chosen, setChosen] = useState<ReadonlySet<ImportedIssueRow>>(new Set());
  // Works on the latest set, so calls in quick succession add up. The set is copied first, since
  // React skips the redraw when a state is given the same object again.
  const choose = (some: readonly ImportedIssueRow[], isChosen: boolean) =>
    setChosen((now) => {
      const next = new Set(now);
      for (const row of some) isChosen ? next.add(row) : next.delete(row);
      return next;
    });

  async function read(file: File) {
    try {
      // The cast holds because the file button stays disabled until the words are loaded.
      const found = readIssueRows(new Uint8Array(await file.arrayBuffer()), words as IssueWords);
      setRows(found);
      // The old ticks point to row objects of the previous file. Kept, they would still be counted
      // and imported although the table no longer lists them.
      setChosen(new Set());
      if (!found.length) showErrorNotification(`${file.name} has no issues.`);
    } catch (error) {
      showFailure(`Unable to read ${file.name}`, reasonOf(error));
    }
  }
  const { run, isPending, outcomeOf } = useManyWrites({
    // Takes notUnderstood off the row so that it is not sent as a field of the issue. The tags
    // chosen above the table go to every row of the run.
    send: ({ notUnderstood: _, ...issue }: ImportedIssueRow) =>
      fetcher(AddIssueDocument, { record: { ...issue, tagIDs: inOrderOfLabels(chosenTags, tags) } })(),
    done: (count) => `${issues(count)} created`,
    failed: (count) => `${issues(count)} could not be created`,
    refresh: showIssues,
  });
  /** Not created yet, or refused. */
  const isMissing = (row: ImportedIssueRow) => !outcomeOf(row) || !!outcomeOf(row)?.reason;

  return (
    <div className="flex flex-col gap-3">
      <HiddenHeading />
      <div className="flex flex-wrap items-center gap-2">
        <ImportFromFileButton
          autoWidth
          disabled={!words || isPending}
          toolTip={words ? undefined : 'Loading the issue statuses'}
          onReaderLoad={(_, file) => void read(file)}
        >
          Select Issue File
        </ImportFromFileButton>
        <Button
          primary
          isLoading={isPending}
          disabled={isPending || !chosen.size}
          onClick={() => void run([...chosen]).then((refused) => setChosen(new Set(refused)))}
        >
          Import Selected Issues
        </Button>
        {rows.length > 0 && (
          <span className="text-muted">
            {chosen.size} of {rows.length} chosen
          </span>
        )}
      </div>
      <div className="flex flex-wrap items-center gap-2">
        Select Tag:
        <div className="w-80">
          <TreeView label="Tags" data={tags} value={chosenTags} onChange={setChosenTags} />
        </div>
        <Button onClick={() => choose(rows.filter(isMissing), true)}>Select All</Button>
        <Button onClick={() => choose(rows, false)}>Delesect All</Button>
      </div>
      <ImportProvider view={{ chosen, outcomeOf, isPending, choose }}>
        <ImportedRows rows={rows} />
      </ImportProvider>
    </div>
  );
}
