/*
 * Renders a select with the event's sessions, cars and runs as a tree, from which the runs for a
 * page are picked. It keeps no choice of its own: the ids come in as value and go out through
 * onChange. The tree is rebuilt when the sessions or the run sheets change.
 */
import { useMemo } from 'react';
import { present } from '../../domain/guards.ts';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import type { ReportPageProps } from './page-props.ts';
import { reportRunTree } from './report-run-tree.ts';

interface RunFilterProps extends Pick<ReportPageProps, 'event' | 'runSheets' | 'isLoadingRunSheets'> {
  /**
   * Null, undefined and an empty list all show as nothing selected.
   */
  value: readonly string[] | null | undefined;
  onChange: (runSheetIDs: string[]) => void;
  /** A session or car with all of its runs shows as one. */
  isShort?: boolean;
}

/** Which runs of the event a page shows. */
export function RunFilter({ event, runSheets, isLoadingRunSheets, value, onChange, isShort }: RunFilterProps) {
  const options = useMemo(() => reportRunTree(present(event.sessions), runSheets), [event.sessions, runSheets]);
  return (
    <PlainCustomSelect
      select="multiple"
      multipleBadgesLayout="multi-line"
      label="Runs/Contestants filter (Empty = All)"
      className="min-w-64 flex-1"
      options={options}
      value={value ?? []}
      onChange={onChange}
      loading={isLoadingRunSheets}
      selectingParentSelectsChildren
      collapseFullySelectedParents={isShort}
      selectionDisplayLabel="selecteds-and-ancestors"
      emptyMessage="No runs"
    />
  );
}
