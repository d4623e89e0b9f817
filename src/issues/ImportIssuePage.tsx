import { useMemo, useState } from 'react';
import { fetcher } from '../api/fetcher.ts';
import { AddIssueDocument } from '../api/generated/operations/AddIssue.ts';
import { useGetAllTeamsForImportIssueQuery } from '../api/generated/operations/GetAllTeamsForImportIssue.ts';
import { reasonOf } from '../api/reasonOf.ts';
import { inSteps, useWrite } from '../api/useWrite.ts';
import { present } from '../domain/guards.ts';
import { showErrorNotification, showFailure, showSuccessNotification } from '../frame/base/notifications.tsx';
import { HiddenHeading } from '../frame/HiddenHeading.tsx';
import { usePersons } from '../records/usePersons.ts';
import { Button } from '../ui/Button.tsx';
import { TreeView } from '../ui/form/TreeView.tsx';
import type { SelectedEntry } from '../ui/form/treeViewSelection.ts';
import { GridStyledTable } from '../ui/grid/GridStyledTable.tsx';
import { CheckBox } from '../ui/StyledCheckBox.tsx';
import { ImportFromFileButton } from '../ui/upload/ImportFromFileButton.tsx';
import { inOrderOfLabels, useIssueTags } from './form/IssueTagsField.tsx';
import { type ImportedIssueRow, readIssueRows } from './import/readIssueRows.ts';
import { showIssues } from './issue.ts';
import { useIssueStatuses } from './useIssueStatuses.ts';

/** A row is itself: numbers may be missing, or be there twice. */
interface Candidate {
  row: ImportedIssueRow;
  isChosen?: boolean;
  isCreated?: boolean;
  /** Why it could not be created. */
  reason?: string;
}

const headings = ['Import?', 'Number', 'Description', 'Description Details'].map((label) => ({ label }));

function useIssueWords() {
  const { data: persons } = usePersons();
  const { data: teams } = useGetAllTeamsForImportIssueQuery();
  const { statuses, isLoading } = useIssueStatuses();
  return useMemo(
    () =>
      persons && teams && !isLoading
        ? {
            persons,
            teams: present(teams.teams?.items),
            statuses,
          }
        : undefined,
    [persons, teams, statuses, isLoading],
  );
}

/** Takes issues over from a workbook that was kept outside. */
export function ImportIssuePage() {
  const words = useIssueWords();
  const tags = useIssueTags();
  const [chosenTags, setChosenTags] = useState<SelectedEntry[]>([]);
  const [candidates, setCandidates] = useState<readonly Candidate[]>([]);
  const chosen = candidates.filter(({ isChosen }) => isChosen);

  async function read(file: File) {
    try {
      const rows = readIssueRows(new Uint8Array(await file.arrayBuffer()), words as NonNullable<typeof words>);
      setCandidates(rows.map((row) => ({ row })));
      if (!rows.length) showErrorNotification(`${file.name} has no issues.`);
    } catch (error) {
      showFailure(`Unable to read ${file.name}`, reasonOf(error));
    }
  }
  const add = useWrite({
    useMutation: inSteps((rows: ImportedIssueRow[]) => {
      const tagIDs = inOrderOfLabels(chosenTags, tags);
      return Promise.allSettled(rows.map((row) => fetcher(AddIssueDocument, { record: { ...row, tagIDs } })()));
    }),
    // Each row says it for itself.
    failed: null,
    refresh: showIssues,
  });
  async function importChosen() {
    const results = await add(chosen.map(({ row }) => row));
    const after = new Map(
      chosen.map((candidate, index): [Candidate, Candidate] => {
        const { row } = candidate;
        const result = results[index];
        if (result.status === 'fulfilled') return [candidate, { row, isCreated: true }];
        return [candidate, { row, isChosen: true, reason: reasonOf(result.reason) || 'It could not be created.' }];
      }),
    );
    setCandidates((now) => now.map((candidate) => after.get(candidate) ?? candidate));
    const failures = results.filter(({ status }) => status === 'rejected').length;
    const count = (issues: number) => `${issues} ${issues === 1 ? 'issue' : 'issues'}`;
    if (failures < results.length) showSuccessNotification(`${count(results.length - failures)} created`);
    if (failures) showErrorNotification(`${count(failures)} could not be created: the reason stands in each row.`);
  }
  const choose = (isMeant: (candidate: Candidate) => boolean, isChosen: boolean) =>
    setCandidates(candidates.map((one) => (isMeant(one) && !one.isCreated ? { ...one, isChosen } : one)));

  return (
    <div className="flex flex-col gap-3">
      <HiddenHeading />
      <div className="flex flex-wrap items-center gap-2">
        <ImportFromFileButton
          autoWidth
          disabled={!words || add.isPending}
          toolTip={words ? undefined : 'Loading the issue statuses'}
          onReaderLoad={(_, file) => void read(file)}
        >
          Select Issue File
        </ImportFromFileButton>
        <Button
          primary
          isLoading={add.isPending}
          disabled={add.isPending || !chosen.length}
          onClick={() => void importChosen()}
        >
          Import Selected Issues
        </Button>
        {candidates.length > 0 && (
          <span className="text-muted">
            {chosen.length} of {candidates.length} chosen
          </span>
        )}
      </div>
      <div className="flex flex-wrap items-center gap-2">
        Select Tag:
        <div className="w-80">
          <TreeView label="Tags" data={tags} value={chosenTags} onChange={setChosenTags} />
        </div>
        <Button onClick={() => choose(() => true, true)}>Select All</Button>
        <Button onClick={() => choose(() => true, false)}>Delesect All</Button>
      </div>
      <GridStyledTable
        headerItems={headings}
        rowItems={candidates.map((candidate) => {
          const { row, isChosen, isCreated, reason } = candidate;
          return [
            {
              value: isCreated ? (
                'Created'
              ) : (
                <CheckBox
                  aria-label={`Import ${row.number} ${row.description}`}
                  checked={!!isChosen}
                  disabled={add.isPending}
                  onChange={() => choose((one) => one === candidate, !isChosen)}
                />
              ),
            },
            { value: row.number },
            {
              value: (
                <>
                  {row.description}
                  {reason && <div className="text-error">{reason}</div>}
                </>
              ),
            },
            { value: `${row.descriptionDetails.slice(0, 70)}...` },
          ];
        })}
      />
    </div>
  );
}
