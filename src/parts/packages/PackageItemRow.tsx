/*
 * Renders one item of a package as a table row: the key it sets, the value for it, and whether it
 * clears that value instead. The row watches its own item in the form and writes path and value
 * back together. The kind of value behind the key decides which field is shown and what an item
 * starts with when it is no longer cleared.
 */
import { memo } from 'react';
import { useFormContext, useWatch } from 'react-hook-form';
import type { FieldKeyNode } from '../../setup/layouts/field-keys/buildAvailableTreeViewKeys.ts';
import { IconButton } from '../../ui/Button.tsx';
import { TreeView } from '../../ui/form/TreeView.tsx';
import { Trash2 } from '../../ui/icons.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { PackageItemValueField } from './PackageItemValueField.tsx';
import type { PackageForm } from './package-form.ts';
import { labelOfKey, type PackageChassisSpec } from './package-keys.ts';
import { valueKindOf } from './package-value.ts';

interface PackageItemRowProps {
  /**
   * Index in the items of the form, from which the field names are built: place 2 edits
   * items.2.value.
   */
  place: number;
  tree: readonly FieldKeyNode[];
  chassisSpec: PackageChassisSpec;
  isPublished: boolean;
  /**
   * Pass the same function on each render, or memo can't skip the rows that didn't change.
   */
  remove: (place: number) => void;
}

/** A value of a setup, and what the package makes of it. */
export const PackageItemRow = memo(({ place, tree, chassisSpec, isPublished, remove }: PackageItemRowProps) => {
  const { setValue } = useFormContext<PackageForm>();
  // If the form has no item at this place, the row reads as one without a key.
  const { path, value } = useWatch<PackageForm, `items.${number}`>({ name: `items.${place}` }) ?? {
    path: '',
    value: null,
  };
  const set = (item: PackageForm['items'][number]) => setValue(`items.${place}`, item, { shouldDirty: true });
  // Null is what marks an item as cleared, distinct from false and the empty string. A newly
  // chosen key starts with null, so its field is disabled until Clear is unticked.
  const isCleared = value === null;
  // A box that isn't ticked says something already.
  const empty = path && valueKindOf(path, chassisSpec).type === 'boolean' ? false : '';
  return (
    <tr className="[&>td]:border-b [&>td]:border-line-soft [&>td]:px-2 [&>td]:py-0.5">
      <td>
        <TreeView
          data={tree}
          isSingle
          condensed
          labelAsPath
          searchesPaths
          displayAlsoIndividualKey
          isReadOnly={isPublished}
          emptyMessage="Select a chassis spec to display fieldKeys"
          label="Name"
          value={path ? [{ label: labelOfKey(path, tree, chassisSpec), value: path }] : null}
          onChange={([chosen]) => set({ path: chosen?.value ?? '', value: null })}
        />
      </td>
      <td>
        {path && (
          <PackageItemValueField
            // Another key is another value, of another kind.
            key={path}
            name={`items.${place}.value`}
            path={path}
            chassisSpec={chassisSpec}
            disabled={isCleared || isPublished}
          />
        )}
      </td>
      <td className="whitespace-nowrap">
        <StyledCheckBox
          label="Clear"
          checked={isCleared}
          disabled={isPublished}
          onChange={() => set({ path, value: isCleared ? empty : null })}
        />
        <IconButton
          icon={Trash2}
          label="Delete the item"
          isBesideField
          disabled={isPublished}
          onClick={() => remove(place)}
        />
      </td>
    </tr>
  );
});
