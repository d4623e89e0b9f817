/*
 * Edits the boost rows of one car inside the surrounding BoP form. The rows live in the form's
 * field array, so adding and removing changes form values only, and they are stored with the rest
 * of the form. Deleting takes two steps: the bin button remembers the row's place, and the
 * confirmation removes it.
 */
import { useState } from 'react';
import { useFieldArray, useFormContext } from 'react-hook-form';
import { Button, IconButton } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { Plus, Trash2 } from '../../ui/icons.ts';
import type { BopValues } from '../record/bop-values.ts';

/** How much boost a car may have at which engine speed */
export function BopBoostRowsField({ index }: { index: number }) {
  const { control } = useFormContext<BopValues>();
  // `as const` keeps the literal path, from which the form derives the types of the row fields.
  const name = `carBop.${index}.boost` as const;
  // Rows are keyed by the `id` that the field array gives them, not by their place, so the inputs
  // below a deleted row keep their own values.
  const { append, fields, remove } = useFieldArray({ control, name });
  // The place of the row that awaits confirmation, or undefined while no question is open. Place 0
  // is a valid row, so it has to be compared with undefined and not tested for truth.
  const [removed, setRemoved] = useState<number>();
  return (
    <section aria-label="Boost table" className="flex min-w-0 flex-col items-start gap-1">
      <h4 className="w-full border-b border-line-soft font-semibold text-strong">Boost table (RPM | Boost pressure)</h4>
      {fields.map(({ id }, place) => (
        <div key={id} className="flex items-center gap-2">
          <NumberField
            control={control}
            name={`${name}.${place}.speed`}
            aria-label={`Engine speed ${place + 1}`}
            placeholder="rpm"
            unit="rpm"
            className="w-26"
          />
          <NumberField
            control={control}
            name={`${name}.${place}.pressure`}
            aria-label={`Boost pressure ${place + 1}`}
            placeholder="pBoostPressure"
            className="w-32"
          />
          <IconButton
            icon={Trash2}
            label="Delete this boost pressure entry"
            isBesideField
            onClick={() => setRemoved(place)}
          />
        </div>
      ))}
      <Button
        condensed
        icon={Plus}
        toolTip="Add a new boost pressure entry"
        onClick={() => append({ speed: null, pressure: null })}
      >
        Add Entry
      </Button>
      <ModalConfirm
        title="Delete Boost Entry"
        open={removed !== undefined}
        setOpen={() => setRemoved(undefined)}
        confirmButtonLabel="Delete"
        onConfirm={() => {
          // Without a place, `remove` would empty the whole table; the question is open only while
          // one is set.
          remove(removed);
          setRemoved(undefined);
        }}
      >
        Are you sure you want to delete this boost pressure entry? This action cannot be undone.
      </ModalConfirm>
    </section>
  );
}
