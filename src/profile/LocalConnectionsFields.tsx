/*
 * Edits the list of local connections as rows of a form. `useFieldArray` is given no `control`, so
 * it finds the form through the context of react-hook-form and needs a provider around it.
 */
import { useFieldArray } from 'react-hook-form';
import { Button, IconButton } from '../ui/Button.tsx';
import { Plus, Trash2 } from '../ui/icons.ts';
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';

export function LocalConnectionsFields() {
  // The library makes an `id` for each row, which serves as key because positions shift: once the
  // first of three rows is removed, the third is at index 1 but keeps its `id`. The field names do
  // go by index. A new row starts with an empty host and its other values unset.
  const { fields, append, remove } = useFieldArray({ name: 'localConnections' });
  return (
    <>
      {fields.map(({ id }, i) => (
        <div key={id} className="grid grid-cols-[2fr_2fr_1fr_auto_auto] items-end gap-2">
          <InputFormField name={`localConnections.${i}.host`} label="Host (without http(s)://" />
          <InputFormField name={`localConnections.${i}.outputFolder`} label="Output Folder" />
          <InputFormField
            as="number"
            name={`localConnections.${i}.port`}
            label="Port (only runsheet)"
            step={1}
            min={1}
            max={65535}
          />
          <InputFormField as="checkbox" name={`localConnections.${i}.useSSL`} label="Use SSL" />
          <IconButton icon={Trash2} label="Remove connection" isBesideField onClick={() => remove(i)} />
        </div>
      ))}
      <Button icon={Plus} className="self-start" onClick={() => append({ host: '' })}>
        Add
      </Button>
    </>
  );
}
