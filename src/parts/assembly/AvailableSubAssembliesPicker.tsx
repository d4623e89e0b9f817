/*
 * Lists sub-assemblies that could go into the given assembly, in a paged table whose last column
 * holds the buttons that build one in. Column filters and tick boxes are two separate states, both
 * kept in local storage so that they outlast the dialog. The column filters are merged with fixed
 * ones for chassis versions and type, while the tick boxes travel as further query variables.
 * Writing is left to the actions in each row.
 */
import { GetDataOverviewAssembliesAdvancedFilterDocument } from '../../api/generated/operations/GetDataOverviewAssembliesAdvancedFilter.ts';
import { queryClient } from '../../api/queryClient.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { useVersionsOfChassis } from '../../specifications/version/useVersionsOfChassis.ts';
import { Button } from '../../ui/Button.tsx';
import { PlainCheckbox } from '../../ui/form/PlainCheckbox.tsx';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { combineFilters, type GridFilterModel } from '../../ui/grid/grid-filters.ts';
import { TableWrapper2 } from '../../ui/grid/TableWrapper2.tsx';
import { RefreshCw, RotateCcw } from '../../ui/icons.ts';
import type { Assembly } from './assembly.ts';
import { type AvailableSubAssembly, SubAssemblyPickerActions } from './SubAssemblyPickerActions.tsx';

/**
 * The same name stands in assemblyQueries, so a write that refreshes those also refreshes this
 * table. Changing it in one place would cut that tie.
 */
const KEY = 'GetDataOverviewAssembliesAdvancedFilterInfiniteQuery';
/**
 * 300,000 ms. Within that time a cached answer counts as fresh, which is why there is a Reload
 * button that marks it as outdated by hand.
 */
const FIVE_MINUTES = 5 * 60_000;
const noFilters: GridFilterModel = {};

interface OtherVars {
  allPartInstancesActive?: boolean;
  hideAssembliesUsedInRunSheets?: boolean;
}
/** Each run has its own copies of what a car is built of, so there are thousands of them. */
const firstVars: OtherVars = { hideAssembliesUsedInRunSheets: true };

/** What can be built into an assembly as a whole. */
export function AvailableSubAssembliesPicker({ assembly }: { assembly: Assembly }) {
  const [columnFilters, setColumnFilters] = useLocalStorage('assembly-list-for-assembly.agGridFilters', noFilters);
  const [otherVars, setOtherVars] = useLocalStorage('assembly-list-for-assembly.otherQueryVars', firstVars);
  const chassisSpecIDs = useVersionsOfChassis(assembly.chassisSpecID ?? '');
  // One name serves for reading the state, writing it and naming the query variable, so a new box
  // needs just a key in OtherVars that the query knows.
  const box = (label: string, name: keyof OtherVars, disabled = false) => (
    <PlainCheckbox
      className="w-fit"
      label={label}
      labelPosition="after"
      disabled={disabled}
      value={!!otherVars[name]}
      onChange={(isTicked) => {
        // Unticking takes the key out instead of storing false, so the query then gets no such
        // variable. From { hideAssembliesUsedInRunSheets: true } it leaves {}, and ticking puts
        // the key back as true.
        const { [name]: _, ...others } = otherVars;
        setOtherVars({ ...others, ...(isTicked && { [name]: true }) });
      }}
    />
  );
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center gap-4">
        {box('Show only active assemblies', 'allPartInstancesActive', !hasRequiredRoles(['ADMIN']))}
        {box('Hide assemblies used in run sheets', 'hideAssembliesUsedInRunSheets')}
        <Button
          icon={RotateCcw}
          className="ml-auto"
          onClick={() => {
            // Goes back to the starting state, which is not an empty one: hiding assemblies of run
            // sheets is ticked again. The table's own filter reset clears the column filters and
            // leaves the boxes alone.
            setColumnFilters(noFilters);
            setOtherVars(firstVars);
          }}
        >
          Reset filters
        </Button>
        <Button icon={RefreshCw} onClick={() => void queryClient.invalidateQueries({ queryKey: [KEY] })}>
          Reload
        </Button>
      </div>
      <TableWrapper2<AvailableSubAssembly>
        tableTitle="Available sub-assemblies"
        tableTitleStyle="text-lg"
        tableHeight="60vh"
        queryDoc={GetDataOverviewAssembliesAdvancedFilterDocument}
        queryKey={KEY}
        localStorageKey="assembly-list-for-assembly"
        staleTime={FIVE_MINUTES}
        defaultSortString="NAME_ASC"
        paginationPageSizeSelector={[10, 20, 50]}
        filter={combineFilters({
          agGridFilters: columnFilters,
          dropdownFilters: { chassisSpecID: chassisSpecIDs, type: ['SUB_ASSEMBLY'] },
        })}
        gridFilter={columnFilters}
        onFilterChanged={setColumnFilters}
        onFilterReset={() => setColumnFilters(noFilters)}
        otherQueryVars={otherVars}
        hideMenuButton
      >
        <CellWrapper field="name" title="Name" filter minWidth={180}>
          {({ name }: AvailableSubAssembly) => name}
        </CellWrapper>
        <CellWrapper field="reference" title="Reference" filter minWidth={120}>
          {({ reference }: AvailableSubAssembly) => reference || '-'}
        </CellWrapper>
        <CellWrapper field="allPartInstanceActive" title="All parts active" width={140} flex={0}>
          {({ allPartInstanceActive }: AvailableSubAssembly) => (allPartInstanceActive ? 'Active' : 'Inactive')}
        </CellWrapper>
        <CellWrapper field="place" title="Actions" width={160} flex={0}>
          {(row: AvailableSubAssembly) => <SubAssemblyPickerActions key={row._id} assembly={assembly} row={row} />}
        </CellWrapper>
      </TableWrapper2>
    </div>
  );
}
