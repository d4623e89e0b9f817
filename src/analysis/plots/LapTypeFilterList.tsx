/*
 * Shows a checkbox for each lap type in the shared filter context, and buttons that set them
 * together. Both go through `tick`, which builds a new list from the old one and hands it to
 * `setFilters`, so no entry is changed in place.
 */
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { Button } from '../../ui/Button.tsx';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { CheckBoxWithLabel } from '../../ui/StyledCheckBox.tsx';
import { useLapTypeFilterContext } from './LapTypeFilterContext.tsx';

/** Laps that begin or end off the track's racing line */
const notFlying: ReadonlySet<EnumLapType> = new Set(['IN', 'OUT', 'OUTIN', 'TOGRID', 'TOPITS', 'UNFINISHED']);

/**
 * The keys serve as button texts and as React keys. Each function judges by the lap flag alone, so
 * a button overrides whatever was ticked before.
 */
const selections: Record<string, (lapFlag: EnumLapType) => boolean> = {
  'Select All': () => true,
  'Deselect All': () => false,
  'Select Flying': (lapFlag) => !notFlying.has(lapFlag),
};

/** The types of laps that all plots of the page show. */
export function LapTypeFilterList() {
  const { filters, isLoading, setFilters } = useLapTypeFilterContext();
  if (isLoading) return <LoadingIndicator />;
  // The state before the click is the second argument, so that a checkbox can flip its own entry
  // and hand back the others as they were.
  const tick = (isTicked: (lapFlag: EnumLapType, checked: boolean) => boolean) =>
    setFilters(filters.map((entry) => ({ ...entry, checked: isTicked(entry.lapFlag, entry.checked) })));
  return (
    <section className="flex flex-col gap-1">
      <h3 className="font-semibold text-strong">LapType Filters</h3>
      <div className="flex flex-wrap gap-2">
        {Object.entries(selections).map(([text, select]) => (
          <Button key={text} onClick={() => tick(select)}>
            {text}
          </Button>
        ))}
      </div>
      <div className="flex flex-wrap gap-x-4 *:min-w-24">
        {filters.map(({ checked, lapFlag, lapFlagName }) => (
          <CheckBoxWithLabel
            key={lapFlag}
            label={lapFlagName}
            checked={checked}
            onChange={() => tick((flag, before) => (flag === lapFlag ? !before : before))}
          />
        ))}
      </div>
    </section>
  );
}
