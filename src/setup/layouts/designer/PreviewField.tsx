/*
 * Supplies what a layout's preview shows where a setup would give values: a field with its key as
 * placeholder, and a note for a tab. The input is inert, but the tooltip wraps it from outside and
 * so still reacts to the pointer.
 */
import { CustomTooltipWrapper } from '../../../ui/CustomTooltipWrapper.tsx';
import { Input } from '../../../ui/Input.tsx';
import { type LayoutItem, type LayoutTab, textAlignOf } from '../../flex/layout-field.ts';
import { tabKinds } from './tab-kinds.ts';

/** A field that says which value will stand in it, and takes none. */
const PreviewField = ({ item }: { item: LayoutItem }) =>
  item.fieldKey ? (
    <CustomTooltipWrapper content={item.fieldKey} className="block cursor-default">
      <span inert>
        <Input
          inputSize="condensed"
          placeholder={item.fieldKey}
          textAlign={textAlignOf(item)}
          backgroundColour={item.backgroundColor}
        />
      </span>
    </CustomTooltipWrapper>
  ) : (
    <i className="block truncate text-xs text-muted">Field key not supported/set</i>
  );

/** A layout without a setup. */
export const layoutPreview = {
  Field: PreviewField,
  // A missing tab gets the fixed text, a CUSTOM tab or one without a type gets no note, and other
  // types get their label from `tabKinds`.
  noteOf: (tab: LayoutTab | undefined) => {
    if (!tab) return 'Nothing configured yet';
    return tab.type && tab.type !== 'CUSTOM' ? tabKinds.find(({ value }) => value === tab.type)?.label : undefined;
  },
};
