import type { ComponentProps } from 'react';
import { FieldLabel } from '../../ui/fieldLook.tsx';
import { TreeViewField } from '../../ui/form/TreeViewField.tsx';

/** A tree select of the enclosing form, under its label. */
export const TreeFormRow = ({ label, ...field }: ComponentProps<typeof TreeViewField> & { label: string }) => (
  <div>
    <div aria-hidden>
      <FieldLabel>{label}</FieldLabel>
    </div>
    <TreeViewField label={label} {...field} />
  </div>
);
