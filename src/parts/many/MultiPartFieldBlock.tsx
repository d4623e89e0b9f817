/*
 * Edits how the text of one generated field is put together: two inputs, an optional number range
 * and length, and the format that joins them. The same block serves each field, with the form
 * paths derived from its name. Buttons append placeholders to the format, and the range is checked
 * against the part number range of the whole form.
 */
import { type Control, useFormContext } from 'react-hook-form';
import { Section } from '../../records/Section.tsx';
import { Button } from '../../ui/Button.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import type { GeneratedField } from './fillNameFormat.ts';
import { generatedFields, hasOtherCount, type MultiPartFormValues } from './parts-to-create.ts';

interface MultiPartFieldBlockProps {
  control: Control<MultiPartFormValues>;
  field: GeneratedField;
}

/** What the texts of one field are made of, for all parts. */
export function MultiPartFieldBlock({ control, field }: MultiPartFieldBlockProps) {
  const { getValues, setValue } = useFormContext<MultiPartFormValues>();
  const { title, short } = generatedFields[field];
  const path = `multiPartCreateFieldsOptions.${field}` as const;
  // Adds to the end of the current format: 'A-' becomes 'A-{runningNumber}'. The value is read at
  // the click, so typing just before is included. `setValue` would neither mark the field as
  // changed nor validate it without the two options.
  const append = (placeholder: string) =>
    setValue(`${path}.nameFormat`, `${getValues(`${path}.nameFormat`)}{${placeholder}}`, {
      shouldDirty: true,
      shouldValidate: true,
    });
  // Returns true or the message to show. It reads the other range at the time of the check, and
  // relies on that range's `deps` to run again when the other one changes.
  const checkCount = (numberRange: string) =>
    !hasOtherCount(numberRange, getValues('multiPartCreateFieldsOptions.partNumberRange')) ||
    `${title} number range doesn't match amount of parts to be created according to part number range`;
  // Each entry is the button's text, the placeholder without braces, and the words for the
  // tooltip. The text is also the React key.
  const placeholders = [
    [`${short} 1`, `${field}1`, `input from ${title} 1`],
    [`${short} 2`, `${field}2`, `input from ${title} 2`],
    ['Running#', 'runningNumber', 'running number'],
  ];
  // The casts on the two input names only satisfy the types; at run time the paths end in the
  // field's name with 1 or 2.
  return (
    <Section title={title}>
      <div className="grid grid-cols-[1fr_1fr_5rem_4rem] gap-2">
        <TextField control={control} name={`${path}.${field}1` as `${typeof path}.nameFormat`} label={`${title} 1`} />
        <TextField control={control} name={`${path}.${field}2` as `${typeof path}.nameFormat`} label={`${title} 2`} />
        <TextField
          control={control}
          name={`${path}.numberRange`}
          label="#"
          rules={{ validate: checkCount }}
          toolTipText={`Override the generated running number for ${title}`}
        />
        <TextField
          control={control}
          name={`${path}.numberLength`}
          label="<--->"
          toolTipText={`Override the amount of numbers (including padding) in the generated number for ${title}`}
        />
      </div>
      <TextField control={control} name={`${path}.nameFormat`} label="Name format" labelPosition="before" />
      <div className="flex flex-wrap justify-end gap-2">
        {placeholders.map(([text, placeholder, what]) => (
          <Button
            key={text}
            condensed
            isBesideField
            addsOne
            toolTip={`Click to add ${what} to the template string`}
            onClick={() => append(placeholder)}
          >
            {text}
          </Button>
        ))}
      </div>
    </Section>
  );
}
