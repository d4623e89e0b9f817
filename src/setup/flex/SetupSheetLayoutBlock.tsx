/*
 * Draws one block of a setup sheet layout as a coloured title with one or more tabs. The type of a
 * tab picks its view from a table, and the custom view walks through groups and rows down to
 * SetupSheetLayoutRow. The switches of the layout travel unchanged through each level as rest
 * props. On screen only the selected tab shows, while the others are handed to OnlyOnPaper. Inside
 * a LayoutPreview context every tab is drawn by its groups, whatever its type.
 */
import { Tabs } from '@base-ui/react/tabs';
import { type ComponentType, useContext } from 'react';
import type { EnumSetupSheetStyleTabType } from '../../api/generated/enumerations/EnumSetupSheetStyleTabType.ts';
import { notNullish } from '../../domain/guards.ts';
import { OnlyOnPaper } from '../../ui/OnlyOnPaper.tsx';
import { NavigationTabItem, noStop } from '../../ui/Tabs.tsx';
import {
  CarComponentBox,
  CarComponentGroupBox,
  CarComponentGroupLabel,
  CarComponentGroupWrapper,
  CarComponentTitle,
  CarComponentWrapper,
} from '../CarComponent.tsx';
import { ChassisMeasurementPointsTab } from '../tabs/ChassisMeasurementPointsTab.tsx';
import { SetupMassTab } from '../tabs/SetupMassTab.tsx';
import { SetupMileageTab } from '../tabs/SetupMileageTab.tsx';
import { XeGen1CalculationTab } from '../tabs/XeGen1CalculationTab.tsx';
import { LayoutPreview } from './LayoutPreview.ts';
import type { LayoutBlock, LayoutSwitches, LayoutTab } from './layout-field.ts';
import { SetupSheetLayoutRow } from './SetupSheetLayoutRow.tsx';
import { useBlockTabSelection } from './useBlockTabSelection.ts';

/**
 * All views take these same props, so one table can hold them and one call can render any of them.
 */
interface TabViewProps extends LayoutSwitches {
  tab: LayoutTab;
}

/**
 * The container name "rows" is what the narrow styles of SetupSheetLayoutRow query, so both must
 * change together. Entries without an id use their index as key. A group without a header gets no
 * border, and a tab without groups shows nothing.
 */
const LayoutGroups = ({ tab, ...switches }: TabViewProps) =>
  tab.groups?.filter(notNullish).map(({ _id, header, rows }, index) => (
    <CarComponentGroupWrapper key={_id ?? index}>
      <CarComponentGroupLabel>{header}</CarComponentGroupLabel>
      <CarComponentGroupBox showBorder={!!header}>
        <div className="@container/rows">
          {rows?.filter(notNullish).map((row, index) => (
            <SetupSheetLayoutRow key={row._id ?? index} {...switches} items={row.items ?? []} />
          ))}
        </div>
      </CarComponentGroupBox>
    </CarComponentGroupWrapper>
  ));

/** What each type of tab shows. A type that this version doesn't know shows nothing. */
const tabViews: Partial<Record<EnumSetupSheetStyleTabType, ComponentType<TabViewProps>>> = {
  CUSTOM: LayoutGroups,
  // Takes only the units switch, since the mass tab is set up by the tab's mass option and not by
  // layout rows.
  MASS: ({ tab, hideUnits }) => <SetupMassTab massKey={tab.massConfig?.massOption} hideUnits={hideUnits} />,
  MILEAGE: ({ tab }) => <SetupMileageTab config={tab.mileageConfig} />,
  CHASSIS_MEASUREMENT: () => <ChassisMeasurementPointsTab />,
  XE_CALCULATIONS: () => <XeGen1CalculationTab />,
};

interface SetupSheetLayoutBlockProps extends LayoutSwitches {
  block: LayoutBlock;
}

/** One block of a layout, with the tab that was last open in it. */
export function SetupSheetLayoutBlock({ block, ...switches }: SetupSheetLayoutBlockProps) {
  // Null tabs go first, so the indexes used for the selection, the keys and the panels all count
  // the same list.
  const tabs = block.tabs?.filter(notNullish) ?? [];
  const preview = useContext(LayoutPreview);
  // The preview and the real sheet pass different purposes to the stored selection, along with the
  // id of the block.
  const intendedFor = preview ? 'SETUPSHEETPREVIEW' : 'SETUPSHEET';
  const [stored, select] = useBlockTabSelection({ blockID: block._id ?? '', intendedFor });
  // A layout that has lost tabs since shows its first.
  const selected = stored < tabs.length ? stored : 0;
  // A block without tabs has selected 0 and no tab here, so the title and the view below must cope
  // with undefined.
  const tab = tabs[selected];
  // A tab without a type counts as custom. A type missing from the table gives undefined, and its
  // box stays empty.
  const viewOf = ({ type }: LayoutTab) => (preview ? LayoutGroups : tabViews[type ?? 'CUSTOM']);
  const View = tab && viewOf(tab);
  const note = preview?.noteOf(tab);
  const { backgroundColor } = block;
  return (
    <CarComponentWrapper borderColor={block.borderColor}>
      <Tabs.Root
        value={selected}
        onValueChange={(index) => select({ index })}
        className="flex min-h-0 min-w-0 grow flex-col"
      >
        <div className={tabs.length > 1 ? 'print:hidden' : undefined}>
          <CarComponentTitle backgroundColor={backgroundColor}>
            {tabs.length > 1 ? (
              <Tabs.List className="-mb-px flex min-w-0 overflow-x-auto">
                {tabs.map(({ title }, index) => (
                  <NavigationTabItem key={index} value={index} size="condensed" className="text-inherit">
                    {title}
                  </NavigationTabItem>
                ))}
              </Tabs.List>
            ) : (
              <h3 className="truncate">{tab?.title}</h3>
            )}
          </CarComponentTitle>
        </div>
        {tabs.length > 1 &&
          tabs.map((one, index) => {
            // This creates only the element; the tab's component runs where React renders it. With
            // three tabs and the second selected, the first and third go to OnlyOnPaper and the
            // second into the panel. The shared header is hidden in print, as each TitledTab
            // prints its own title. A single tab skips all this and keeps the normal header on
            // paper.
            const view = <TitledTab {...switches} tab={one} View={viewOf(one)} backgroundColor={backgroundColor} />;
            if (index !== selected) return <OnlyOnPaper key={index}>{() => view}</OnlyOnPaper>;
            return (
              <Tabs.Panel key={index} value={index} {...noStop}>
                {view}
              </Tabs.Panel>
            );
          })}
        {tabs.length < 2 && <CarComponentBox>{View && <View {...switches} tab={tab} />}</CarComponentBox>}
        {note && <p className="p-2 text-xs text-muted italic">{note}</p>}
      </Tabs.Root>
    </CarComponentWrapper>
  );
}

/**
 * The view is optional because a type may have none; the title is then printed above an empty box.
 */
interface TitledTabProps extends TabViewProps {
  View?: ComponentType<TabViewProps>;
  backgroundColor?: string | null;
}

/** On paper all tabs stand below each other, each with its title. */
const TitledTab = ({ View, backgroundColor, ...props }: TitledTabProps) => (
  <>
    <div className="hidden print:block">
      <CarComponentTitle backgroundColor={backgroundColor}>
        <h3>{props.tab.title}</h3>
      </CarComponentTitle>
    </div>
    <CarComponentBox>{View && <View {...props} />}</CarComponentBox>
  </>
);
