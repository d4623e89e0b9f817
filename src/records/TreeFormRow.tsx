import { FieldLabel } from '../ui/fieldLook.tsx';
import { TreeViewField } from '../ui/form/TreeViewField.tsx';
import type { TreeViewItemData } from '../ui/form/treeViewSelection.ts';

type TreeFormRowProps = {
  name: string;
  label: string;
  /** Missing while it loads. */
  data?: readonly TreeViewItemData[];
};

const none: TreeViewItemData[] = [];

/** A tree select of the enclosing form, under its label. */
export const TreeFormRow = ({ name, label, data }: TreeFormRowProps) => (
  <div>
    <div aria-hidden>
      <FieldLabel>{label}</FieldLabel>
    </div>
    <TreeViewField name={name} label={label} data={data ?? none} emptyMessage={data ? undefined : 'Loading...'} />
  </div>
);
