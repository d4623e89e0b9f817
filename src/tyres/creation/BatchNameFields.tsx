/*
 * Renders the inputs that feed the name pattern of a batch: chassis, info, set numbers, comment
 * and the format itself. The values live in the form that owns `control`, so nothing typed here is
 * kept in this component. The person's saved format is fetched only to offer it, and is handed to
 * the parent when the button is pressed. For full sets there is also the choice whether set
 * records are created.
 */
import type { Control } from 'react-hook-form';
import { useGetPersonInfoQuery } from '../../api/generated/operations/GetPersonInfo.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { CheckboxField } from '../../ui/form/CheckboxField.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { PlainButton } from '../../ui/form/PlainButton.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import type { BatchFormValues } from './batch-form.ts';
import { parseSetNumbers } from './parseSetNumbers.ts';

interface BatchNameFieldsProps {
  control: Control<BatchFormValues>;
  /**
   * Only shows or hides the checkbox. `batchOf` checks the mode itself, so a ticked `createSets`
   * has no effect in the other modes.
   */
  isSet: boolean;
  /**
   * The parent writes the format into the form, because only `control` is passed down and not
   * `setValue`.
   */
  onUseFormat: (format: string) => void;
}

/**
 * React Hook Form takes `true` as valid and a string as the message to show, so the parser's own
 * error text appears under the field. An empty text is reported by the `required` rule instead.
 */
function setNumbersError(text: string) {
  const parsed = parseSetNumbers(text);
  return parsed.ok || parsed.error;
}

/** What the names of the tyres are made of. */
export function BatchNameFields({ control, isSet, onUseFormat }: BatchNameFieldsProps) {
  // Without an ID the query stays disabled, so the empty string that stands in for it is never
  // requested.
  const personID = getUserID();
  const { data } = useGetPersonInfoQuery({ id: personID ?? '' }, { enabled: !!personID });
  // Undefined while loading and nullish when none is saved; in both cases, as with an empty
  // format, the button is disabled.
  const format = data?.person?.defaultTyreSetNameFormat;
  return (
    <>
      <div className="grid gap-2 sm:grid-cols-2">
        <TextField
          control={control}
          name="chassisString"
          label="Chassis (x)"
          isRequired
          rules={{ required: 'Chassis is required' }}
        />
        <TextField control={control} name="infoString" label="Info String (i)" />
        <TextField
          control={control}
          name="setNumbers"
          label="Set Number(s) [1,3,7 or 1:10]"
          isRequired
          rules={{ required: 'Set number(s) are required', validate: setNumbersError }}
        />
        <NumberField
          control={control}
          name="setNumberPadding"
          label="Set Number Digits"
          toolTipText="Amount of digits in the set number. Adds leading zeros"
        />
        <TextField control={control} name="setComment" label="Set Comment (n)" />
      </div>
      <div className="flex items-end gap-2">
        <TextField
          control={control}
          name="nameFormat"
          label="Name Format (x=Chassis, i=Info, s=SetNumber, p=Position, n=SetComment)"
          isRequired
          className="min-w-0 flex-1"
          labelClassName="whitespace-normal"
          rules={{ required: 'Name format is required' }}
        />
        <PlainButton
          skipBase
          className="w-fit"
          disabled={!format}
          toolTipText={format ? undefined : 'No Default saved. You can set a Default Value in Profile → Tyre Creation'}
          onClick={() => format && onUseFormat(format)}
        >
          Use Default
        </PlainButton>
      </div>
      {isSet && (
        <CheckboxField
          control={control}
          name="createSets"
          label="Automatically create TyreSet(s) with these new tyres"
          labelPosition="after"
        />
      )}
    </>
  );
}
