import { useFieldArray } from 'react-hook-form';
import { Button, IconButton } from '../../ui/Button.tsx';
import { Plus, Trash2 } from '../../ui/icons.ts';
import { SortableList } from '../../ui/SortableList.tsx';
import { InputFormFieldSmall } from '../../ui/stateful-form/InputFormFieldSmall.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';

interface NamedValuesFieldProps {
  /** Where the form holds the pairs (`withPairs`). */
  name: string;
  /** The unit in which the figures are typed and kept. */
  suffix?: string;
  /** "Add Key/Value Pair" */
  addText: string;
  removeText: string;
  /** What a new pair is called. */
  newName: string;
  /** The values are texts, not figures. */
  isText?: boolean;
  /** While there are none. */
  emptyText?: string;
}

/** Figures that are chosen by their names, in the order in which they are offered. */
export function NamedValuesField({
  name,
  suffix,
  addText,
  removeText,
  newName,
  isText = false,
  emptyText,
}: NamedValuesFieldProps) {
  const { isReadOnly } = useChassisSpecContext();
  const { fields, append, remove, move } = useFieldArray({ name });
  return (
    <div className="flex min-w-0 flex-col items-start gap-1">
      {!fields.length && emptyText && <p className="text-muted">{emptyText}</p>}
      {fields.length > 0 && (
        <SortableList
          items={fields}
          getId={({ id }) => id}
          getName={(_, place) => `pair ${place + 1}`}
          hasFields
          disabled={isReadOnly}
          onReorder={(_, from, to) => move(from, to)}
          className="w-full max-w-144 gap-1"
          itemClassName="bg-transparent"
          renderItem={(_, place) => (
            <div className="flex items-center gap-2">
              <InputFormFieldSmall
                name={`${name}.${place}.name`}
                aria-label={`Name ${place + 1}`}
                prefix="Name"
                textAlign="left"
                disabled={isReadOnly}
                // That of a new one only keeps its place.
                onFocus={({ currentTarget }) => currentTarget.value === newName && currentTarget.select()}
              />
              <InputFormFieldSmall
                name={`${name}.${place}.value`}
                aria-label={`Value ${place + 1}`}
                type={isText ? 'text' : 'number'}
                prefix="Value"
                suffix={suffix}
                disabled={isReadOnly}
              />
              {!isReadOnly && (
                <IconButton icon={Trash2} label={removeText} isBesideField onClick={() => remove(place)} />
              )}
            </div>
          )}
        />
      )}
      {!isReadOnly && (
        <Button condensed icon={Plus} onClick={() => append({ name: newName, value: isText ? '0' : 0 })}>
          {addText}
        </Button>
      )}
    </div>
  );
}
