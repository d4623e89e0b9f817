import type { ReactNode } from 'react';
import { TreeView } from '../../ui/form/TreeView.tsx';
import type { TreeViewItemData } from '../../ui/form/treeViewSelection.ts';
import { Icon } from '../../ui/Icon.tsx';
import { TriangleAlert } from '../../ui/icons.ts';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';

interface SetupTreeProps {
  label: string;
  /** Its leaves have the ids of setups. */
  data: readonly TreeViewItemData[];
  emptyMessage: string;
  /** What to do while none is chosen. */
  hint?: string;
}

/** One setup out of a tree, for `setupID` of the form around it. */
export function SetupTree({ label, data, emptyMessage, hint }: SetupTreeProps) {
  const { value, onChange, error } = useStatefulField('setupID');
  return (
    <Choice
      label={label}
      aside={!value && hint && <Icon icon={TriangleAlert} content={hint} className="text-warning" />}
    >
      <TreeView
        isSingle
        labelAsPath
        label={label.replace(':', '')}
        data={data}
        value={value ? [{ value, label: '' }] : []}
        onChange={([chosen]) => onChange(chosen?.value ?? '')}
        emptyMessage={emptyMessage}
      />
      {error && <p className="mt-1 text-xs text-error">{error}</p>}
    </Choice>
  );
}

/** What is chosen, above its tree. */
export const Choice = ({ label, aside, children }: { label: string; aside?: ReactNode; children: ReactNode }) => (
  <div>
    <div className="mb-0.5 flex h-5 items-center gap-1">
      {label}
      {aside}
    </div>
    {children}
  </div>
);
