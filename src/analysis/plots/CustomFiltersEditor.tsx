/*
 * Lets a person edit the list of lap filters without a form or a save button. The list belongs to
 * the caller: a change, an addition or a removal builds a new array and hands it to `setFilters`.
 * Rows are told apart by the filter's `id`, not by position. The only state kept here is in
 * `FilterValue`, which remembers whether its number field was left empty.
 */
import { useMemo, useState } from 'react';
import { CUSTOM_FILTER_NAME_OPTIONS } from '../../domain/plot/plot-config.ts';
import { randomId } from '../../domain/randomId.ts';
import { IconButton } from '../../ui/Button.tsx';
import { PlainCheckbox } from '../../ui/form/PlainCheckbox.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { PlainValueInput } from '../../ui/form/PlainValueInput.tsx';
import { Plus, Trash2 } from '../../ui/icons.ts';
import { type CustomFilter, FILTER_OPERATOR_LIST, newFilter } from './custom-filter.ts';
import { optionsOf } from './optionsOf.ts';
import { useChannelKeyTree } from './useChannelKeyTree.ts';

const operators = optionsOf<string>(FILTER_OPERATOR_LIST);
/**
 * Spread into the inputs of a row so that they share one height and spacing.
 */
const small = { size: 'sm', spacing: 'tight' } as const;

type Props = { filters: readonly CustomFilter[]; setFilters: (filters: readonly CustomFilter[]) => void };

/** Conditions that a lap must meet to be plotted; each change counts at once. */
export function CustomFiltersEditor({ filters, setFilters }: Props) {
  const [tree] = useChannelKeyTree();
  // The fixed names come first, then the `lapKPI` entry of the channel tree with whatever lies
  // below it. Other top entries are left out, and while the tree has no such entry the fixed names
  // are still on offer.
  const channels = useMemo(
    () => [...optionsOf<string>(CUSTOM_FILTER_NAME_OPTIONS), ...tree.filter(({ value }) => value === 'lapKPI')],
    [tree],
  );
  // Only the filter with this `id` is copied; the others stay the same objects, and the order is
  // kept. An `id` that is no longer in the list changes nothing.
  const change = (id: string, fields: Partial<CustomFilter>) =>
    setFilters(filters.map((filter) => (filter.id === id ? { ...filter, ...fields } : filter)));
  // The `id` as key matters, since `FilterValue` has state: with the index as key, removing the
  // first row would pass its emptiness on to the next one.
  return (
    <div className="flex flex-col items-start gap-1">
      <ul className="flex w-full flex-col gap-1">
        {filters.map(({ enabled, filterInput, filterName, id, operator }, index) => (
          <li key={id} className="@container">
            {/* In a narrow panel the channel has a line of its own. */}
            <div className="grid grid-cols-[1.25rem_3.5rem_minmax(0,1fr)_auto] items-center gap-1 @sm:grid-cols-[1.25rem_minmax(0,1fr)_3.5rem_5rem_auto]">
              <PlainCheckbox
                {...small}
                aria-label={`Filter ${index + 1} enabled`}
                value={enabled ?? false}
                onChange={(isEnabled) => change(id, { enabled: isEnabled })}
              />
              <PlainCustomSelect
                {...small}
                className="col-span-3 @sm:col-span-1"
                select="single"
                aria-label="Filter Channel"
                options={channels}
                value={filterName}
                onChange={(name) => change(id, { filterName: name ?? '' })}
                valuesNotInOptions="show-value-as-label"
                selectionDisplayLabel="selecteds-and-ancestors"
              />
              <PlainCustomSelect
                {...small}
                className="col-start-2 @sm:col-start-auto"
                select="single"
                aria-label="Operator"
                options={operators}
                value={operator}
                onChange={(chosen) => chosen && change(id, { operator: chosen })}
              />
              <FilterValue
                isHour={filterName === 'tDay'}
                value={filterInput}
                onChange={(value) => change(id, { filterInput: value })}
              />
              <IconButton
                icon={Trash2}
                label={`Remove filter ${index + 1}`}
                isBesideField
                toolTip="Remove"
                onClick={() => setFilters(filters.filter((filter) => filter.id !== id))}
              />
            </div>
          </li>
        ))}
      </ul>
      <IconButton icon={Plus} label="Add filter" onClick={() => setFilters([...filters, newFilter(randomId())])} />
    </div>
  );
}

type FilterValueProps = { isHour: boolean; value: number; onChange: (value: number) => void };

/** Nothing counts as 0, and so does what is no number: neither may overwrite what is being typed. */
function FilterValue({ isHour, value, onChange }: FilterValueProps) {
  // Tells an empty field from a typed 0, as both are stored as 0. Clearing a 5 stores 0 and shows
  // an empty field; typing 0 stores 0 and shows it. If another value arrives from outside, such as
  // 7, it shows despite the flag.
  const [isNone, setNone] = useState(false);
  return (
    <PlainValueInput<number | null>
      {...small}
      aria-label="Value"
      suffix={isHour ? 'h' : undefined}
      value={isNone && value === 0 ? null : value}
      onChange={(typed) => {
        // Set together with the value, so React renders both at once and no 0 flashes up in a
        // field just cleared.
        setNone(typed === null);
        onChange(typed ?? 0);
      }}
    />
  );
}
