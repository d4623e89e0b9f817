import { notNullish } from '../../domain/guards.ts';
import { cn } from '../../ui/cn.ts';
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

/** In a narrow block the fields need the whole line for their figures, and their label stands above them. */
const narrow = {
  row: '@max-[17rem]/rows:flex-wrap',
  label: '@max-[17rem]/rows:order-first @max-[17rem]/rows:basis-full!',
  space: '@max-[17rem]/rows:hidden',
  field: '@max-[17rem]/rows:grow!',
};
const narrowLookOf = (item: LayoutItem) => narrow[isText(item) ? 'label' : item.type === 'LABEL' ? 'space' : 'field'];

/** One line of a layout: labels and fields side by side. */
export function SetupSheetLayoutRow({ items, ...switches }: SetupSheetLayoutRowProps) {
  const all = items.filter(notNullish);
  const hasOneLabel = all.filter(isText).length === 1 && all.some(({ type }) => type !== 'LABEL');
  return (
    <CarComponentRow className={hasOneLabel ? narrow.row : undefined}>
      {all.map((item, index) => (
        <div
          key={item._id ?? index}
          data-field-key={item.fieldKey || undefined}
          className={cn('min-w-0', hasOneLabel && narrowLookOf(item))}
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
}
