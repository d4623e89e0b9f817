/*
 * A form for the list of compound texts and their colours. It starts from the view config and
 * keeps every change to itself until it is submitted; then the rows go through compoundEntries
 * into the config. Closing it any other way drops the changes.
 */
import { useFieldArray, useForm, useWatch } from 'react-hook-form';
import { Button, IconButton } from '../../ui/Button.tsx';
import { ColorPickerField } from '../../ui/form/ColorPickerField.tsx';
import { ModalFormRHC } from '../../ui/form/ModalFormRHC.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { Plus, Trash2 } from '../../ui/icons.ts';
import { type CompoundRow, compoundEntries, nextCompoundColour } from './colour-rows.ts';
import { useTyreSheetContext } from './TyreSheetContext.tsx';
import { useUpdateViewConfig } from './useUpdateViewConfig.ts';

export function CompoundColoursDialog({ onClose }: { onClose: () => void }) {
  const { viewConfig } = useTyreSheetContext();
  const update = useUpdateViewConfig();
  // The defaults are read once, so a config that changes while the dialog is open doesn't replace
  // what is being typed.
  const { control, handleSubmit, getValues, formState } = useForm<{ entries: CompoundRow[] }>({
    defaultValues: { entries: viewConfig.tyreCompoundColors.map(({ text, color }) => ({ text, color })) },
  });
  // The generated id of each field is the row's key. It stays with its row when one above is
  // removed, which an index would not.
  const { fields, append, remove } = useFieldArray({ control, name: 'entries' });
  // The fields don't follow the typing, so the names of the remove buttons are taken from the
  // watched values.
  const entries = useWatch({ control, name: 'entries' });

  // Runs only if the form is valid. The dialog closes at once and doesn't wait for the update.
  const save = handleSubmit((values) => {
    void update({ tyreCompoundColors: compoundEntries(values.entries) });
    onClose();
  });

  return (
    <ModalFormRHC
      title="Compound Colours"
      open
      onClose={onClose}
      onSubmit={save}
      isDirty={formState.isDirty}
      className="w-112"
    >
      <p>
        A compound that equals a text gets its colour. Upper and lower case and spaces at the start and end do not
        matter.
      </p>
      {fields.map(({ id }, index) => (
        <div key={id} className="grid grid-cols-[1fr_1fr_auto] items-start gap-2">
          <TextField control={control} name={`entries.${index}.text`} label="Compound" />
          <ColorPickerField control={control} name={`entries.${index}.color`} label="Colour" />
          <IconButton
            icon={Trash2}
            label={`Remove ${entries[index]?.text || 'entry'}`}
            isBesideField
            toolTip="Remove"
            className="mt-5"
            onClick={() => remove(index)}
          />
        </div>
      ))}
      <Button
        icon={Plus}
        className="self-start"
        onClick={() => append({ text: '', color: nextCompoundColour(getValues('entries')) })}
      >
        Add compound
      </Button>
    </ModalFormRHC>
  );
}
