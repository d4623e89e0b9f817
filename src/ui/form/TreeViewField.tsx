import { useMemo } from 'react';
import { useStatefulField } from '../stateful-form/StatefulForm.tsx';
import { TreeView } from './TreeView.tsx';
import type { TreeViewItemData } from './treeViewSelection.ts';

type TreeViewFieldProps = {
  data: readonly TreeViewItemData[];
  name: string;
  testid?: string;
  label?: string;
  emptyMessage?: string;
  isLoading?: boolean;
  isReadOnly?: boolean;
  /** The pills scroll within a limited height. */
  overflowSelection?: boolean;
};

/** A tree select in a `StatefulForm`, whose field holds the list of the chosen values. */
export function TreeViewField({ data, name, testid, label, emptyMessage, ...look }: TreeViewFieldProps) {
  const field = useStatefulField(name);
  const values: readonly string[] | null | undefined = field.value;
  const selection = useMemo(() => (values ?? []).map((value) => ({ label: value, value })), [values]);
  return (
    <TreeView
      data={data}
      value={selection}
      onChange={(next) => {
        field.onChange(next.map((entry) => entry.value));
        field.onBlur();
      }}
      testid={testid}
      label={label}
      emptyMessage={emptyMessage}
      {...look}
    />
  );
}
