/*
 * A select of persons, bound to the form field called `name`.
 */
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { ChoiceField } from './ChoiceField.tsx';
import type { IssuePerson } from './useIssuePersons.ts';

interface PersonFieldProps {
  name: string;
  label: string;
  persons: readonly IssuePerson[];
  /** What stands for nobody. */
  nobody?: string;
}

/** Drivers are no choice, but one who is chosen already shows. */
export function PersonField({ name, label, persons, nobody = '' }: PersonFieldProps) {
  // Read here only to keep the option of a driver who is stored already: with "d1" as the value,
  // driver "d1" is listed and driver "d2" is not. Without that option the select couldn't show its
  // own value.
  const { value } = useStatefulField(name);
  return (
    <ChoiceField name={name} label={label}>
      <option value="">{nobody}</option>
      {persons.map(
        (person) =>
          (person.role !== 'DRIVER' || person._id === value) && (
            <option key={person._id} value={person._id}>
              {person.name}
            </option>
          ),
      )}
    </ChoiceField>
  );
}
