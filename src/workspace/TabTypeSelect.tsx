/*
 * Offers the panel kinds that suit an intention, and reports the one chosen. Option values are
 * made unique when the list is built and turned back into plain kinds on choosing, so callers deal
 * with a PanelKind alone.
 */
import { useMemo } from 'react';
import type { EnumFlexLayoutConfigIntendedFor } from '../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { PlainCustomSelect } from '../ui/form/PlainCustomSelect.tsx';
import type { SelectOption } from '../ui/form/selectOptions.ts';
import { type PanelKind, panelKindSchema } from './panel-kinds.ts';
import { type PanelMenuEntry, panelMenusByIntention } from './panel-menus.ts';

const layoutEntry: PanelMenuEntry = { value: 'subLayout', label: 'Layout' };

function optionsOf(intention: EnumFlexLayoutConfigIntendedFor) {
  const taken = new Set<string>();
  /** Some kinds stand in several groups, and a select tells its options apart by their values. */
  const option = (entry: PanelMenuEntry): SelectOption => {
    if ('children' in entry)
      return { label: entry.label, value: `group:${entry.label}`, children: entry.children.map(option) };
    // The first occurrence keeps the plain kind, which is what the select's value matches. With
    // subLayout, filter and grid taken, a second filter becomes filter:3; the set grows with each
    // option, so suffixes don't repeat.
    const value = taken.has(entry.value) ? `${entry.value}:${taken.size}` : entry.value;
    taken.add(value);
    return { label: entry.label, value };
  };
  return [layoutEntry, ...panelMenusByIntention[intention]].map(option);
}

type TabTypeSelectProps = {
  intention: EnumFlexLayoutConfigIntendedFor;
  kind: PanelKind;
  setKind: (kind: PanelKind) => void;
};

export function TabTypeSelect({ intention, kind, setKind }: TabTypeSelectProps) {
  const options = useMemo(() => optionsOf(intention), [intention]);
  return (
    <PlainCustomSelect
      select="single"
      label="Tab Type"
      labelPosition="before"
      data-testid="tab-type"
      options={options}
      value={kind}
      onChoose={(value) => {
        // Cuts the suffix off again, so filter:3 gives filter. A cleared choice, or a value that
        // is no panel kind, changes nothing.
        const { data } = panelKindSchema.safeParse(value?.split(':')[0]);
        if (data) setKind(data);
      }}
    />
  );
}
