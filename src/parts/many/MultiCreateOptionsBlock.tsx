/*
 * Lays out the part number range, the number length and one block for each generated field. All
 * inputs write to `multiPartCreateFieldsOptions` in the form that `control` belongs to. The part
 * number range is the yardstick for the ranges in the blocks, so changing it has them validated
 * again.
 */
import type { Control } from 'react-hook-form';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { MultiPartFieldBlock } from './MultiPartFieldBlock.tsx';
import { fieldNames, type MultiPartFormValues } from './parts-to-create.ts';

/**
 * Form paths of the fields' own ranges. Their check reads the part number range, so without these
 * `deps` an old error would stay after that range was corrected.
 */
const ranges = fieldNames.map((field) => `multiPartCreateFieldsOptions.${field}.numberRange` as const);

/** How many parts there will be, and how they are called. */
export const MultiCreateOptionsBlock = ({ control }: { control: Control<MultiPartFormValues> }) => (
  <section aria-labelledby="multi-create-options" className="flex flex-col gap-2">
    <h2 id="multi-create-options" className="font-semibold text-strong">
      Multi-create Options
    </h2>
    <div className="grid grid-cols-[1fr_8rem] gap-2">
      <TextField
        control={control}
        name="multiPartCreateFieldsOptions.partNumberRange"
        label="Part number range"
        // A field's own range must have as many numbers.
        rules={{ deps: ranges }}
        toolTipText="Specify part number (e.g 5), part numbers (e.g 1,3,7) or range (e.g 1:10)"
      />
      <NumberField control={control} name="multiPartCreateFieldsOptions.numberLength" label="Number Length" />
    </div>
    {fieldNames.map((field) => (
      <MultiPartFieldBlock key={field} control={control} field={field} />
    ))}
  </section>
);
