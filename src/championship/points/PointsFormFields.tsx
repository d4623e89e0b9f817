/*
 * Draws the fields of a points system, shared by the dialogs that create and edit one. The plain
 * numbers and the lists of points are drawn from two tables of name and label, so a further field
 * of either kind takes one more entry there. The names must match the keys of the record, as the
 * form stores its values under them.
 */
import { ChoiceButtons } from '../../ui/ChoiceButtons.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { pointsMistake } from './convertStringToNumberArray.ts';

const sessionTypes = [
  { value: 'Race', label: 'Race' },
  { value: 'Qualifying', label: 'Quali' },
] as const;

function SessionTypeField() {
  const { value, onChange } = useStatefulField('sessionType');
  // A system without a session type shows Race as chosen. That is just the display: the fallback
  // isn't written to the form.
  return <ChoiceButtons label="Session Type" choices={sessionTypes} value={value ?? 'Race'} onChange={onChange} />;
}

const numbers = {
  laptimePositionCutoff: 'Lap Time Position Cutoff',
  positionalCompletionMin: 'Positional Completion Min',
  positionalCompletionMinRatio: 'Positional Completion Min Ratio',
};

/** Each holds the points of the first place first. */
const lists = {
  laptimeDriverPoints: 'Lap Time Driver Points',
  laptimeTeamPoints: 'Lap Time Team Points',
  positionalDriverPoints: 'Positional Driver Points',
  positionalTeamPoints: 'Positional Team Points',
};

/**
 * `step="any"` lets the number fields take fractions such as 0.75. The lists are text fields, and
 * `pointsMistake` reports what can't be read as numbers.
 */
export const PointsFormFields = () => (
  <>
    <InputFormField name="name" label="Name" />
    <SessionTypeField />
    {Object.entries(numbers).map(([name, label]) => (
      <InputFormField key={name} name={name} label={label} as="number" step="any" />
    ))}
    {Object.entries(lists).map(([name, label]) => (
      <InputFormField key={name} name={name} label={label} validate={pointsMistake} />
    ))}
  </>
);
