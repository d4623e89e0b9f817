/*
 * Offers a filterable, paged table of parts for an assembly, with a control in each row to build
 * the part in. Column filters come from local storage and survive a reload, while the type, status
 * and active choices start afresh with each mount. Both kinds of filter end up in the table's
 * query, together with the assembly's chassis spec. A part that is already built in shows a note
 * instead of the control, and this set grows at once when a control reports success.
 */
import { useState } from 'react';
import { GetAvailablePartsForAssemblyForAssemblyEditPageDocument } from '../../api/generated/operations/GetAvailablePartsForAssemblyForAssemblyEditPage.ts';
import { useGetPartTypeUserEnumsForPartEditPageQuery } from '../../api/generated/operations/GetPartTypeUserEnumsForPartEditPage.ts';
import { queryClient } from '../../api/queryClient.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { Button } from '../../ui/Button.tsx';
import { PlainCheckbox } from '../../ui/form/PlainCheckbox.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { combineFilters, type GridFilterModel } from '../../ui/grid/grid-filters.ts';
import { TableWrapper2 } from '../../ui/grid/TableWrapper2.tsx';
import { RefreshCw, RotateCcw } from '../../ui/icons.ts';
import { partStatusOptions, partTypeOptions } from '../fields/part-enums.ts';
import { AddPartInstanceControl, type AvailablePart } from './AddPartInstanceControl.tsx';
import { type Assembly, instancesOf } from './assembly.ts';
import { useRunOfAssembly } from './useRunOfAssembly.ts';

/**
 * The table's query and the reload button share this key; if they differed, reloading would leave
 * the table as it is.
 */
const KEY = 'GetAvailablePartsForAssemblyForAssemblyEditPageInfiniteQuery';
const FIVE_MINUTES = 5 * 60_000;
const noFilters: GridFilterModel = {};
/**
 * The starting state as well as the target of a reset. Null means no restriction, whereas
 * `partActive` begins as true, so inactive parts are left out until somebody with the ADMIN role
 * unticks the box.
 */
const noChoice = { userEnumPartTypeID: null, userEnumPartStatusID: null, partActive: true };
const empty = { label: '' };

/** The parts that fit into an assembly. It stays open, with its filters, while one after the other is built in. */
export function AvailablePartsPicker({ assembly }: { assembly: Assembly }) {
  const [columnFilters, setColumnFilters] = useLocalStorage('parts-list-for-assembly.agGridFilters', noFilters);
  const [choice, setChoice] = useState<{ [Name in keyof typeof noChoice]: string | boolean | null }>(noChoice);
  // `partActive` is split off because false is a meaningful value that has to reach the query; the
  // truthiness filter applied to the two enum choices would drop it.
  const { partActive, ...enums } = choice;
  // The enums are never considered stale, so opening the picker again uses the cached answer while
  // it is kept.
  const { data } = useGetPartTypeUserEnumsForPartEditPageQuery(undefined, { staleTime: Number.POSITIVE_INFINITY });
  const run = useRunOfAssembly(assembly);

  // The assembly is read again a moment after a part has been placed.
  const [placed, setPlaced] = useState<readonly string[]>([]);
  // Joins what was placed here with what the record already lists. With p1 just placed and p2 in
  // the record, both rows show the note; once the record contains p1 as well, the set absorbs the
  // duplicate.
  const used = new Set([...placed, ...instancesOf(assembly).map(({ partID }) => partID)]);
  // Keeps only the choices that were made, so an open one is left out of the query variables
  // instead of being sent as null: type t1 with status null becomes just `userEnumPartTypeID:
  // 't1'`.
  const chosen = Object.fromEntries(Object.entries(enums).filter(([, id]) => id));

  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap items-end gap-2">
        <PlainCustomSelect<string | null>
          select="single"
          className="w-52"
          label="User part type"
          nullable={empty}
          options={data ? partTypeOptions(data) : []}
          value={choice.userEnumPartTypeID as string | null}
          onChoose={(userEnumPartTypeID) => setChoice({ ...choice, userEnumPartTypeID })}
        />
        <PlainCustomSelect<string | null>
          select="single"
          className="w-52"
          label="User part status"
          nullable={empty}
          options={data ? partStatusOptions(data, !!partActive) : []}
          value={choice.userEnumPartStatusID as string | null}
          onChoose={(userEnumPartStatusID) => setChoice({ ...choice, userEnumPartStatusID })}
        />
        <PlainCheckbox
          className="w-fit"
          label="Show active parts only"
          labelPosition="after"
          toolTipText="Only allowed to show non-active parts in this list if you are admin."
          disabled={!hasRequiredRoles(['ADMIN'])}
          value={!!partActive}
          onChange={(isActive) => setChoice({ ...choice, partActive: isActive })}
        />
        <Button
          icon={RotateCcw}
          className="ml-auto"
          onClick={() => {
            // Two stores hold the filters, so both must be reset. The column filters go back to
            // empty in local storage, too.
            setColumnFilters(noFilters);
            setChoice(noChoice);
          }}
        >
          Reset filters
        </Button>
        <Button
          icon={RefreshCw}
          onClick={() => {
            // Invalidating by the first key element matches each cached variant of a query,
            // whatever its filters or page. It also overrides the five minutes of `staleTime`,
            // during which the table would otherwise keep its cached rows. The second name covers
            // the run sheet lookup for the assembly.
            for (const name of [KEY, 'GetRunSheetIDForAssembly'])
              void queryClient.invalidateQueries({ queryKey: [name] });
          }}
        >
          Reload
        </Button>
      </div>
      <TableWrapper2<AvailablePart>
        tableTitle="Available Parts"
        tableTitleStyle="text-lg"
        tableHeight="60vh"
        queryDoc={GetAvailablePartsForAssemblyForAssemblyEditPageDocument}
        queryKey={KEY}
        localStorageKey="parts-list-for-assembly"
        staleTime={FIVE_MINUTES}
        defaultSortString="REFERENCE_ASC"
        paginationPageSizeSelector={[10, 20, 50]}
        filter={combineFilters({ agGridFilters: columnFilters })}
        gridFilter={columnFilters}
        onFilterChanged={setColumnFilters}
        onFilterReset={() => setColumnFilters(noFilters)}
        otherQueryVars={{ chassisSpecID: assembly.chassisSpecID, partActive, ...chosen }}
        hideMenuButton
      >
        <CellWrapper field="reference" title="Reference" sort="REFERENCE" filter minWidth={180}>
          {({ reference }: AvailablePart) => reference}
        </CellWrapper>
        <CellWrapper field="partNumber" title="Part Number" sort="PARTNUMBER" filter minWidth={120}>
          {({ partNumber }: AvailablePart) => partNumber || '-'}
        </CellWrapper>
        <CellWrapper field="userEnumPartType" title="Part Type" minWidth={110}>
          {({ userEnumPartType: type }: AvailablePart) => (type && 'name' in type && type.name) || '-'}
        </CellWrapper>
        <CellWrapper field="place" title="Actions" width={300} flex={0}>
          {(part: AvailablePart) =>
            used.has(part._id) ? (
              <span className="text-muted">already used in this assembly</span>
            ) : (
              <AddPartInstanceControl
                key={part._id}
                assemblyID={assembly._id}
                part={part}
                run={run}
                onPlaced={(id) => setPlaced((before) => [...before, id])}
              />
            )
          }
        </CellWrapper>
      </TableWrapper2>
    </div>
  );
}
