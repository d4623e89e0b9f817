/*
 * Shows a list of filters as rows of fields, with a button to add one and a button in each row to
 * remove it. It keeps no copy of the filters: every edit builds a new list from the one passed in
 * and hands it to `setFilters`, and the rows change when the new list comes back as a prop. Rows
 * are told apart by `id`, while their position only serves to number the labels.
 */
import { useMemo } from 'react';
import { CUSTOM_FILTER_NAME_OPTIONS } from '../../domain/plot/plot-config.ts';
import { randomId } from '../../domain/randomId.ts';
import { IconButton } from '../../ui/Button.tsx';
import { focusNeighbour } from '../../ui/focusNeighbour.ts';
import { PlainCheckbox } from '../../ui/form/PlainCheckbox.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { PlainValueInput } from '../../ui/form/PlainValueInput.tsx';
import { Plus, Trash2 } from '../../ui/icons.ts';
import { type CustomFilter, FILTER_OPERATOR_LIST, newFilter } from './custom-filter.ts';
import { optionsOf } from './optionsOf.ts';
import { useChannelKeyTree } from './useChannelKeyTree.ts';

/**
 * Made once for the module, as the operators don't depend on any filter.
 */
const operators = optionsOf<string>(FILTER_OPERATOR_LIST);
const small = { size: 'sm', spacing: 'tight' } as const;

/**
 * `setFilters` gets the whole next list, not just the changed filter; the lists are readonly, so
 * edits must copy.
 */
type Props = { filters: readonly CustomFilter[]; setFilters: (filters: readonly CustomFilter[]) => void };

/** Conditions that a lap must meet to be plotted; each change counts at once. */
export function CustomFiltersEditor({ filters, setFilters }: Props) {
  const [tree] = useChannelKeyTree();
  // Offers the fixed names and, of the top level of the tree, just the `lapKPI` branch. While the
  // tree lacks that branch, a filter on one of its channels still shows its stored name as the
  // label. The memo keeps the same array until the tree changes.
  const channels = useMemo(
    () => [...optionsOf<string>(CUSTOM_FILTER_NAME_OPTIONS), ...tree.filter(({ value }) => value === 'lapKPI')],
    [tree],
  );
  // Replaces the given fields of one filter; the others stay the same objects in the same order.
  const change = (id: string, fields: Partial<CustomFilter>) =>
    setFilters(filters.map((filter) => (filter.id === id ? { ...filter, ...fields } : filter)));
  // A cleared channel is stored as an empty name and a cleared number as 0, whereas an operator
  // can't be cleared: an empty choice is ignored and the old one stays.
  return (
    <div className="flex flex-col items-start gap-1">
      <ul className="flex w-full flex-col gap-1">
        {filters.map(({ enabled, filterInput, filterName, id, operator }, index) => (
          <li key={id} className="grid grid-cols-[auto_minmax(6rem,1fr)_3.5rem_5rem_auto] items-center gap-1">
            <PlainCheckbox
              {...small}
              aria-label={`Filter ${index + 1} enabled`}
              value={enabled ?? false}
              onChange={(isEnabled) => change(id, { enabled: isEnabled })}
            />
            <PlainCustomSelect
              {...small}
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
              select="single"
              aria-label="Operator"
              options={operators}
              value={operator}
              onChange={(chosen) => chosen && change(id, { operator: chosen })}
            />
            <PlainValueInput<number | null>
              {...small}
              aria-label="Value"
              value={filterInput}
              onChange={(value) => change(id, { filterInput: value ?? 0 })}
            />
            <IconButton
              icon={Trash2}
              label={`Remove filter ${index + 1}`}
              toolTip="Remove"
              onClick={({ currentTarget }) => {
                // Has to come before the removal, while the row still stands among its neighbours;
                // afterwards the focused button is gone with it.
                focusNeighbour(currentTarget.parentElement);
                setFilters(filters.filter((filter) => filter.id !== id));
              }}
            />
          </li>
        ))}
      </ul>
      <IconButton icon={Plus} label="Add filter" onClick={() => setFilters([...filters, newFilter(randomId())])} />
    </div>
  );
}
