/*
 * Offers the priorities as radio buttons and writes the key of the one picked, such as
 * PRIO3_MEDIUM, to the form.
 */
import { useId } from 'react';
import { FieldLabel } from '../../ui/fieldLook.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { priotityToText } from '../issue-priorities.ts';

/** The priority of an issue, which people call its category. */
export function PriorityField() {
  // A stored 'MEDIUM' ticks PRIO3_MEDIUM, but the form keeps the older value until a button is
  // picked. An empty value has to be ruled out first, since every string includes ''.
  const { value, onChange } = useStatefulField('priority');
  const id = useId();
  return (
    <div role="radiogroup" aria-labelledby={id}>
      <span id={id}>
        <FieldLabel>Category</FieldLabel>
      </span>
      <div className="flex flex-wrap gap-x-6 gap-y-1">
        {Object.entries(priotityToText).map(([level, text]) => (
          <label key={level} className="inline-flex cursor-pointer items-center gap-1.5">
            <input
              type="radio"
              name="priority"
              className="accent-accent"
              // An older priority is part of its level's name.
              checked={!!value && level.includes(value)}
              onChange={() => onChange(level)}
            />
            {text}
          </label>
        ))}
      </div>
    </div>
  );
}
