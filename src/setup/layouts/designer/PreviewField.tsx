import { Input } from '../../../ui/Input.tsx';
import type { LayoutItem, LayoutTab } from '../../flex/layout-field.ts';
import { tabKinds } from './tab-kinds.ts';

/** A field that says which value will stand in it, and takes none. */
const PreviewField = ({ item: { fieldKey, backgroundColor } }: { item: LayoutItem }) =>
  fieldKey ? (
    <div inert>
      <Input inputSize="condensed" placeholder={fieldKey} backgroundColour={backgroundColor} />
    </div>
  ) : (
    <i className="block truncate text-xs text-muted">Field key not supported/set</i>
  );

/** A layout without a setup. */
export const layoutPreview = {
  Field: PreviewField,
  noteOf: (tab: LayoutTab | undefined) => {
    if (!tab) return 'Nothing configured yet';
    return tab.type && tab.type !== 'CUSTOM' ? tabKinds.find(({ value }) => value === tab.type)?.label : undefined;
  },
};
