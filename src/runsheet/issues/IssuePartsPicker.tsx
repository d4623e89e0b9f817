/*
 * Joins the filter bar and the parts grid to the field partID of the surrounding form. An applied
 * filter is kept here and passed down to the grid, and a choice in the grid goes straight into the
 * form.
 */
import { useState } from 'react';
import { useGetChassisSpecForRunSheetQuery } from '../../api/generated/operations/GetChassisSpecForRunSheet.ts';
import { useLegacyField } from '../../ui/older-form/LegacyForm.tsx';
import { useRunSheetContext } from '../data/RunSheetContext.tsx';
import { IssuePartsFilterBar } from './IssuePartsFilterBar.tsx';
import { PagedPartsGrid } from './PagedPartsGrid.tsx';
import { noPartsFilter } from './parts-filter.ts';

/** Chooses the part that an issue is about, for the form around it. */
export function IssuePartsPicker() {
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id) ?? '';
  // The grid waits for this query to finish loading, so that its first request already has the
  // chassis spec. If the query fails, the grid still appears, without that ID.
  const { data, isLoading } = useGetChassisSpecForRunSheetQuery({ id: runSheetID }, { enabled: !!runSheetID });
  const [filter, setFilter] = useState(noPartsFilter);
  const { value: partID, onChange } = useLegacyField('partID');
  return (
    <div className="flex flex-col gap-4 pt-2">
      <IssuePartsFilterBar onApply={setFilter} />
      {!isLoading && (
        <PagedPartsGrid
          filter={filter}
          chassisSpecID={data?.runSheet?.setup?.chassisSpecID}
          partID={partID}
          onChoose={onChange}
        />
      )}
    </div>
  );
}
