/*
 * Holds the form for many parts of one specification, beside a preview of what will be created.
 * Its start values join the defaults of a new part with the naming options remembered from before,
 * and those options are remembered again as they change. A submit that passes validation asks for
 * agreement to the number, builds the parts, checks their references and then creates them; one
 * that fails validation goes to `tellError`.
 */
import { useEffect, useMemo, useState } from 'react';
import { type Control, type FieldErrors, FormProvider, useForm, useWatch } from 'react-hook-form';
import { showErrorNotification, showSuccessNotification } from '../../frame/base/notifications.tsx';
import { FullPageFormRHC } from '../../ui/form/FullPageFormRHC.tsx';
import { PlainBase } from '../../ui/form/PlainBase.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { PartDetailSpecSelect } from '../fields/PartDetailSpecSelect.tsx';
import { PartNotesField } from '../fields/PartNotesField.tsx';
import { besideLabel, type PartControl } from '../fields/part-control.ts';
import {
  PartDetailEligibleEventSelect,
  PartDetailLocationSelect,
  PartDetailManufacturerSelect,
  PartDetailStatusSelect,
  PartDetailTeamsSelect,
  PartDetailUserPartTypeSelect,
} from '../fields/part-selects.tsx';
import { useNewPart } from '../fields/useNewPart.ts';
import { MultiCreateOptionsBlock } from './MultiCreateOptionsBlock.tsx';
import { PartsToCreatePreview } from './PartsToCreatePreview.tsx';
import { parseNumberRange } from './parseNumberRange.ts';
import { buildPartsToCreate, fieldNames, type MultiPartFormValues, type MultiPartOptions } from './parts-to-create.ts';
import { rememberedOptions, rememberOptions } from './remembered-options.ts';
import { useCreateParts } from './useCreateParts.ts';
import { useManyQuestion } from './useManyQuestion.tsx';

/** The field itself may be far above the button. */
function tellError({ specificationID, multiPartCreateFieldsOptions: options }: FieldErrors<MultiPartFormValues>) {
  // Picks one error: that of the specification if there is one, otherwise the first wrong number
  // range in the order of `fieldNames`.
  const error = specificationID ?? fieldNames.map((field) => options?.[field]?.numberRange).find(Boolean);
  if (error?.message) showErrorNotification(error.message);
}

/** Many parts of one specification, named by a format and created at once. */
export function PartCreateMultiPage() {
  // Read once, at the first render. What is remembered while typing therefore does not flow back
  // into the form.
  const [multiPartCreateFieldsOptions] = useState(rememberedOptions);
  const start = useNewPart();
  const values = useMemo(() => ({ ...start, multiPartCreateFieldsOptions }), [start, multiPartCreateFieldsOptions]);
  // New `values`, for instance when the defaults of a new part arrive late, reset the form;
  // `keepDirtyValues` saves what has been typed by then.
  const form = useForm<MultiPartFormValues>({ values, resetOptions: { keepDirtyValues: true }, mode: 'onChange' });
  const { control, formState, handleSubmit, reset } = form;
  const { create, isPending } = useCreateParts();
  const { agree, question } = useManyQuestion();

  const onSubmit = handleSubmit(async (values) => {
    const { partNumberRange } = values.multiPartCreateFieldsOptions;
    // Counted from the range alone, so the question comes before any part is built. Declining
    // leaves the form as it is.
    if (!(await agree(parseNumberRange(partNumberRange).count))) return;
    const parts = buildPartsToCreate(values);
    // Must come before the check for duplicates, which an empty list would pass.
    if (!parts.length)
      return showErrorNotification('No parts to create! You must specify at least a part reference to create parts');
    // A missing reference counts as an empty one: 'A' and two parts without a reference give a set
    // of 2 for 3 parts and are refused, while a single part without one gets through.
    if (new Set(parts.map(({ reference }) => reference ?? '')).size < parts.length)
      return showErrorNotification('All part references must be unique');
    // A non-empty answer means that not everything went well. The form then keeps its values and
    // stays changed, ready for another try.
    if ((await create(parts)).length) return;
    showSuccessNotification('Parts created');
    // Makes the submitted values the new defaults: they stay in the inputs, but the form no longer
    // counts as changed.
    reset(values);
  }, tellError);

  // A change of type only, so that the fields shared with other part forms accept this form's
  // control; it is the same object.
  const partControl = control as unknown as PartControl;
  return (
    <FormProvider {...form}>
      <FullPageFormRHC
        title="Create multiple parts"
        className="max-w-400"
        isNew
        isDirty={formState.isDirty}
        isSubmitting={isPending}
        onSubmit={onSubmit}
        question={question}
      >
        <div className="grid items-start gap-6 xl:grid-cols-2">
          <div className="flex min-w-0 flex-col gap-3">
            <MultiCreateOptionsBlock control={control} />
            <PartDetailSpecSelect control={partControl} />
            <TextField {...besideLabel} control={control} name="displayName" label="Part Display Name:" />
            <PartDetailManufacturerSelect control={partControl} />
            <TextField {...besideLabel} control={control} name="manufacturerPartID" label="Manufacturer Part ID:" />
            <TextField {...besideLabel} control={control} name="description" label="Description:" />
            <PartDetailUserPartTypeSelect control={partControl} />
            <PartDetailTeamsSelect control={partControl} />
            <PartDetailLocationSelect control={partControl} />
            <PartDetailEligibleEventSelect control={partControl} />
            <PartDetailStatusSelect control={partControl} />
            <PlainBase labelOnly label="Notes:">
              <PartNotesField control={partControl} />
            </PlainBase>
          </div>
          <div className="min-w-0 xl:sticky xl:top-0">
            <PartsToCreatePreview control={control} />
          </div>
        </div>
      </FullPageFormRHC>
      <RememberOptions control={control} />
    </FormProvider>
  );
}

/**
 * Renders nothing. As a component of its own it takes the re-render at each change of the options,
 * which would otherwise hit the whole page.
 */
function RememberOptions({ control }: { control: Control<MultiPartFormValues> }) {
  const options = useWatch({ control, name: 'multiPartCreateFieldsOptions' }) as MultiPartOptions;
  // Runs after the first render and whenever the options change, not just on submit, so they are
  // kept even if no part is created.
  useEffect(() => rememberOptions(options), [options]);
  return null;
}
