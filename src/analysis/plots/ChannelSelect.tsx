import { useId } from 'react';
import type { Control, FieldPath, FieldValues } from 'react-hook-form';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';

type Props<Config extends FieldValues> = {
  control: Control<Config>;
  name: FieldPath<Config>;
  label?: string;
  'aria-label'?: string;
  channels: TreeEntry[];
  required?: boolean | string;
};

/**
 * A channel that isn't among those of the last search stays as it is. On the simulation page names are typed, since each
 * kind of simulation has channels of its own.
 */
export function ChannelSelect<Config extends FieldValues>({ channels, required, ...field }: Props<Config>) {
  const isTyped = useFlexLayoutContext((layout) => layout.intendedFor) === 'SIMULATION';
  const list = useId();
  if (isTyped)
    return (
      <>
        <TextField {...field} rules={{ required }} list={list} />
        <datalist id={list}>
          {channels.map(({ value }) => (
            <option key={value} value={value} />
          ))}
        </datalist>
      </>
    );
  return (
    <SelectFieldSingle
      {...field}
      rules={{ required }}
      options={channels}
      nullable={!required}
      valuesNotInOptions="show-value-as-label"
      selectionDisplayLabel="selecteds-and-ancestors"
    />
  );
}
