/*
 * Lets the user pick the field key of an item from a tree, and copy it. The tree view works with
 * lists of entries, so the single key is wrapped into one entry on the way in and unwrapped on the
 * way out. A key that the tree has no label for is shown as itself.
 */
import { IconButton } from '../../../ui/Button.tsx';
import { TreeView } from '../../../ui/form/TreeView.tsx';
import { Copy } from '../../../ui/icons.ts';
import { type FieldKeyNode, findLabelByValue } from '../field-keys/buildAvailableTreeViewKeys.ts';

interface FieldKeySelectProps {
  /**
   * When empty, nothing is shown as chosen and the copy button does nothing.
   */
  value: string;
  tree: readonly FieldKeyNode[];
  taken: ReadonlySet<string>;
  /**
   * Gets null when the choice is cleared.
   */
  onChange: (fieldKey: string | null) => void;
}

/** Which value of the setup an item shows: from the tree, or a key as it is typed. */
export const FieldKeySelect = ({ value, tree, taken, onChange }: FieldKeySelectProps) => (
  <div className="flex items-start gap-1">
    <TreeView
      data={tree}
      taken={taken}
      isSingle
      labelAsPath
      searchesPaths
      displayAlsoIndividualKey
      label="Field Key"
      testid="field-key"
      value={value ? [{ label: findLabelByValue(value, tree) || value, value }] : null}
      onChange={([chosen]) => onChange(chosen?.value ?? null)}
    />
    <IconButton
      icon={Copy}
      label="Copy the field key"
      isBesideField
      toolTip="click to copy key to clipboard"
      className="my-0.5"
      onClick={() => value && navigator.clipboard?.writeText(value)}
    />
  </div>
);
