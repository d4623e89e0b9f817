import { useMemo } from 'react';
import { useGetIssuesForRunSheetBlockQuery } from '../../api/generated/operations/GetIssuesForRunSheetBlock.ts';
import { notNullish } from '../../domain/guards.ts';
import { lazily } from '../../frame/lazily.tsx';
import { RunSheetBlockContainer } from '../blocks/RunSheetBlockContainer.tsx';
import type { BlockOf } from '../blocks/run-sheet-style.ts';
import { useRunSheetContext } from '../data/RunSheetContext.tsx';

// A run sheet without issues in sight does without the grid's code.
const IssueListGrid = lazily(() => import('./IssueListGrid.tsx'), 'IssueListGrid', <div className="min-h-60" />);

/** The issues that are linked to the run. */
export function IssueBlockView({ block }: { block: BlockOf<'IssueBlock'> }) {
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const { data } = useGetIssuesForRunSheetBlockQuery({ runSheetID }, { enabled: !!runSheetID });
  const issues = useMemo(() => (data?.issues?.items ?? []).filter(notNullish), [data]);
  return (
    <RunSheetBlockContainer title="Issues" defaultOpenState={block.defaultOpenState}>
      {(isOpen) => (isOpen ? <IssueListGrid issues={issues} /> : '\u00a0')}
    </RunSheetBlockContainer>
  );
}
