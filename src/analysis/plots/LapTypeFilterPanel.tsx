/*
 * Stacks the lap type checkboxes above the editor of custom filters. That editor appears only if
 * its context provides `setFilters`, as its changes would otherwise have nowhere to go.
 */
import { useCustomFilterContext } from './CustomFilterContext.tsx';
import { CustomFiltersEditor } from './CustomFiltersEditor.tsx';
import { LapTypeFilterList } from './LapTypeFilterList.tsx';

/** Which laps all plots of the page show. */
export function LapTypeFilterPanel() {
  const { filters, setFilters } = useCustomFilterContext();
  return (
    <div className="flex flex-col gap-4 p-2">
      <LapTypeFilterList />
      {setFilters && (
        <section className="flex flex-col gap-1">
          <h3 className="font-semibold text-strong">Custom Filters</h3>
          <CustomFiltersEditor filters={filters} setFilters={setFilters} />
        </section>
      )}
    </div>
  );
}
