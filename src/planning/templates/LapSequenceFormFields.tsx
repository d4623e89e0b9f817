/*
 * Draws the fields that creating and editing a template have in common. All values live in the
 * form that the caller passes in: the name and the race series through their own inputs, the laps
 * through a controller that feeds the editor. The chosen race series also decides which editor
 * instance is mounted.
 */
import type { ReactNode } from 'react';
import { useController, useWatch } from 'react-hook-form';
import { useGetBasicRaceSeriesListQuery } from '../../api/generated/operations/GetBasicRaceSeriesList.ts';
import { notNullish } from '../../domain/guards.ts';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { LapSequenceEditorField } from '../lap-sequence/LapSequenceEditorField.tsx';
import type { LapSequenceForm } from './lap-sequence-form.ts';

/**
 * A name of 30 characters passes and one of 31 is refused; an empty one fails the first rule.
 */
export const templateNameRules = {
  required: 'Name is required.',
  maxLength: { value: 30, message: 'Name can be at most 30 characters.' },
};

interface LapSequenceFormFieldsProps {
  form: LapSequenceForm;
  /** Stand before the Clear button. */
  actions?: ReactNode;
}

export function LapSequenceFormFields({ form: { control }, actions }: LapSequenceFormFieldsProps) {
  const { data } = useGetBasicRaceSeriesListQuery();
  // Watching makes the fields render again when another series is chosen, which the editor's key
  // depends on.
  const raceSeriesID = useWatch({ control, name: 'raceSeriesID' });
  // Because the laps are held by the form and not by the editor, they outlast the remount that a
  // new key causes.
  const { field } = useController({ control, name: 'laps' });
  // Until the list has arrived this is empty, and NONE is the one option.
  const series = data?.raceSeriesAll?.items?.filter(notNullish) ?? [];
  return (
    <>
      <div className="grid grid-cols-2 gap-2">
        <TextField control={control} name="name" label="Name" rules={templateNameRules} />
        <SelectFieldSingle
          control={control}
          name="raceSeriesID"
          label="Race Series filter"
          nullable
          options={[
            { label: 'NONE', value: null },
            ...series.map(({ _id, name }) => ({ label: name ?? '', value: _id })),
          ]}
        />
      </div>
      {/* Another race series has other lap types: the editor begins anew with the laps of the moment. */}
      <LapSequenceEditorField
        key={raceSeriesID ?? ''}
        raceSeriesID={raceSeriesID}
        value={field.value}
        onChange={field.onChange}
        actions={actions}
      />
    </>
  );
}
