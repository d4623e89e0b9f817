import { useMemo } from 'react';
import { useGetRaceSeriesListWithSeasonsAndEventsQuery } from '../../api/generated/operations/GetRaceSeriesListWithSeasonsAndEvents.ts';
import { dataStateText } from '../../ui/DataState.tsx';
import { TreeView } from '../../ui/form/TreeView.tsx';
import { seasonTree } from './season-tree.ts';

type SeasonSelectProps = {
  /** The ids of the chosen seasons. */
  value: readonly string[];
  onChange: (ids: string[]) => void;
  /** The next choice takes the place of the one before, and the list closes. */
  isSingle?: boolean;
};

const noTree: ReturnType<typeof seasonTree> = [];

/** Seasons, each with the name of its race series. */
export function SeasonSelect({ value, onChange, isSingle }: SeasonSelectProps) {
  const { data, isError } = useGetRaceSeriesListWithSeasonsAndEventsQuery(undefined, { select: seasonTree });
  // The tree knows their names.
  const selection = useMemo(() => value.map((id) => ({ label: '', value: id })), [value]);
  return (
    <TreeView
      condensed
      labelAsPath
      label="Season"
      isSingle={isSingle}
      data={data ?? noTree}
      emptyMessage={dataStateText({ data, isError }, 'No seasons yet')}
      value={selection}
      onChange={(next) => onChange(next.map((entry) => entry.value))}
    />
  );
}
