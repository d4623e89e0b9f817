import { dataStateText } from '../ui/DataState.tsx';
import { FieldLabel } from '../ui/fieldLook.tsx';
import { TreeViewField } from '../ui/form/TreeViewField.tsx';
import type { TreeViewItemData } from '../ui/form/treeViewSelection.ts';

type TreeFormRowProps = {
  name: string;
  label: string;
  /** Missing while it loads, and after a failure. */
  data?: readonly TreeViewItemData[];
  isError?: boolean;
  isReadOnly?: boolean;
  /** The chosen ones scroll within a limited height. */
  overflowSelection?: boolean;
};

const none: TreeViewItemData[] = [];

/** A tree select of the enclosing form, under its label. */
export const TreeFormRow = ({ name, label, data, isError = false, ...look }: TreeFormRowProps) => (
  // As far from the next field as one that has room for a message.
  <div className="mb-2">
    <div aria-hidden>
      <FieldLabel>{label}</FieldLabel>
    </div>
    <TreeViewField
      name={name}
      label={label}
      data={data ?? none}
      isLoading={!data && !isError}
      {...look}
      emptyMessage={data ? undefined : dataStateText({ data, isError }, '')}
    />
  </div>
);
