/*
 * Shows the issues of the open run in a foldable block. The run's ID comes from the run sheet
 * context and drives the query; the answer, without its empty entries, goes to a plain list on
 * paper or to the lazily loaded grid on screen. Without issues, DataState takes their place.
 */
import { useMemo } from 'react';
import { useGetIssuesForRunSheetBlockQuery } from '../../api/generated/operations/GetIssuesForRunSheetBlock.ts';
import { notNullish } from '../../domain/guards.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { useIsForPaper } from '../../ui/drawEverything.ts';
import { lazily } from '../../ui/lazily.tsx';
import { RunSheetBlockContainer } from '../blocks/RunSheetBlockContainer.tsx';
import type { BlockOf } from '../blocks/run-sheet-style.ts';
import { AddIssueMenu } from './AddIssueMenu.tsx';
import { IssuesOnPaper } from './IssuesOnPaper.tsx';

// Most runs have no issues, and building a grid to say so would take longer than all the rest of a run sheet.
const IssueListGrid = lazily(() => import('./IssueListGrid.tsx'), 'IssueListGrid', <div className="min-h-40" />);

/** The issues that are linked to the run. */
export function IssueBlockView({ block }: { block: BlockOf<'IssueBlock'> }) {
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id);
  // Without a run the query stays off. DataState then gets null rather than the undefined of a
  // query that has no answer yet, so the two cases remain distinct.
  const { data, isError } = useGetIssuesForRunSheetBlockQuery({ runSheetID }, { enabled: !!runSheetID });
  const isForPaper = useIsForPaper();
  // The memo keeps the same array until new data comes, so a render for another reason does not
  // hand the grid new rows.
  const issues = useMemo(() => (data?.issues?.items ?? []).filter(notNullish), [data]);
  return (
    <RunSheetBlockContainer title="Issues" defaultOpenState={block.defaultOpenState}>
      {(isOpen) =>
        isOpen ? (
          <div className="flex h-full flex-col gap-2 px-2 pb-2">
            <span className="self-end print:hidden">
              <AddIssueMenu />
            </span>
            {issues.length && isForPaper ? (
              <IssuesOnPaper issues={issues} />
            ) : issues.length ? (
              <IssueListGrid issues={issues} />
            ) : (
              <DataState data={runSheetID ? data : null} isError={isError} empty="No issues found!" />
            )}
          </div>
        ) : (
          '\u00a0'
        )
      }
    </RunSheetBlockContainer>
  );
}
