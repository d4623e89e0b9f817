/*
 * Draws the filters above the assemblies table and passes each change to the store it is given. It
 * keeps no state: what is shown is read from the store, so a reset there shows at once. The
 * dropdowns and the checkboxes go to separate parts of the store, because the server takes the one
 * as a filter and the other as variables of the query.
 */
import { sortByLabel } from '../../domain/sorting.ts';
import { nameWithVersion } from '../../domain/version-text.ts';
import { Button } from '../../ui/Button.tsx';
import { PlainCheckbox } from '../../ui/form/PlainCheckbox.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import type { SelectOption } from '../../ui/form/selectOptions.ts';
import { RotateCcw } from '../../ui/icons.ts';
import { useChassisSpecs } from '../fields/useChassisSpecs.ts';
import type { OtherQueryVars } from './assemblies-filter.ts';
import type { useAssembliesFilterStore } from './useAssembliesFilterStore.ts';

/**
 * Null stands for no restriction. Choosing it hands null to the store.
 */
type Option = SelectOption<string | null>;
const all: Option = { label: 'All', value: null };
const types: Option[] = [all, { label: 'Chassis', value: 'CHASSIS' }, { label: 'Sub Assembly', value: 'SUB_ASSEMBLY' }];

export function AssembliesFilterBar({ store }: { store: ReturnType<typeof useAssembliesFilterStore> }) {
  const { combinedFilter, otherQueryVars, setDropdownFilter, setOtherQueryVar, resetFilters } = store;
  // Until the specifications are there the list is empty, and the dropdown offers just "All".
  // Sorting comes after the mapping because it goes by the finished label, version included.
  const specs = (useChassisSpecs() ?? [])
    .map((spec): Option => ({ label: nameWithVersion(spec), value: spec._id }))
    .toSorted(sortByLabel);
  // A field that is missing from the filter is shown as "All".
  const select = (label: string, field: 'type' | 'chassisSpecID', options: Option[]) => (
    <PlainCustomSelect<string | null>
      select="single"
      className="w-48"
      label={label}
      options={options}
      value={combinedFilter?.dropdownFilters?.[field] ?? null}
      onChoose={(value) => setDropdownFilter(field, value)}
    />
  );
  const box = (label: string, name: keyof OtherQueryVars) => (
    <PlainCheckbox
      className="w-fit"
      label={label}
      labelPosition="after"
      value={!!otherQueryVars[name]}
      onChange={(isTicked) => setOtherQueryVar(name, isTicked)}
    />
  );
  // "All" is put in front after sorting, so it stays first whatever the specifications are called.
  return (
    <div className="flex flex-wrap items-end gap-x-4 gap-y-2">
      {select('Assembly Type', 'type', types)}
      {select('Chassis Specification', 'chassisSpecID', [all, ...specs])}
      {box('Show only active assemblies', 'allPartInstancesActive')}
      {box('Hide assemblies used in run sheets', 'hideAssembliesUsedInRunSheets')}
      <Button icon={RotateCcw} onClick={resetFilters}>
        Reset filters
      </Button>
    </div>
  );
}
