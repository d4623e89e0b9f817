import { notNullish } from '../../domain/guards.ts';
import { CarComponentItemLabel, CarComponentRow } from '../CarComponent.tsx';
import { calculateFlexibleSetupSheetWidth } from '../layouts/layout-grid.ts';
import { type LayoutItem, type LayoutSwitches, textAlignOf } from './layout-field.ts';
import { RenderSwitch } from './RenderSwitch.tsx';

interface SetupSheetLayoutRowProps extends LayoutSwitches {
  items: readonly (LayoutItem | null)[];
}

const isText = ({ type, label }: LayoutItem) => type === 'LABEL' && !!label;

/** The text before a field in its row tells what it is, or that after it, where the fields of two sides share one. */
const labelOf = (items: readonly LayoutItem[], index: number) =>
  (items.slice(0, index).findLast(isText) ?? items.slice(index).find(isText))?.label;

/** One line of a layout: labels and fields side by side. */
export const SetupSheetLayoutRow = ({ items, ...switches }: SetupSheetLayoutRowProps) => (
  <CarComponentRow>
    {items.filter(notNullish).map((item, index, all) => (
      <div
        key={item._id ?? index}
        data-field-key={item.fieldKey || undefined}
        className="min-w-0"
        style={calculateFlexibleSetupSheetWidth(item)}
      >
        {item.type === 'LABEL' ? (
          <CarComponentItemLabel textAlign={textAlignOf(item)}>{item.label || '\u00a0'}</CarComponentItemLabel>
        ) : (
          <RenderSwitch {...switches} item={item} label={labelOf(all, index)} />
        )}
      </div>
    ))}
  </CarComponentRow>
);
