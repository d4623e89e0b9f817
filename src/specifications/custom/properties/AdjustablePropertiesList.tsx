/*
 * Edits the adjustable properties of the surrounding form as a field array, one section for each.
 * The fields of a property get their path in the form, such as `adjustableProperties.0`, and read
 * and write their values there. A message above them tells when a name is used more than once.
 * Adding and removing are offered only while the version is open.
 */
import { useFieldArray, useWatch } from 'react-hook-form';
import { randomId } from '../../../domain/randomId.ts';
import { Section } from '../../../records/Section.tsx';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { Plus, Trash2 } from '../../../ui/icons.ts';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';
import { AdjustablePropertyTypeFields } from './AdjustablePropertyTypeFields.tsx';
import { newProperty, type PropertyValues, repeatedNames } from './property-form.ts';

const name = 'adjustableProperties';

/** What setups can set on a part that is made to this specification. */
export function AdjustablePropertiesList() {
  const { isReadOnly } = useChassisSpecContext();
  // `id` is made by the field array and stays with its entry. As the key it keeps the local state
  // of a section with its property when an earlier one is removed, which the position wouldn't. A
  // property that is added lands at `fields.length`, so with two present the focus goes to
  // `adjustableProperties.2.name`.
  const { fields, append, remove } = useFieldArray({ name });
  return (
    <div className="flex flex-col gap-2">
      {fields.map(({ id }, place) => (
        <Section key={id} title="Adjustable Property" className="gap-0">
          <RepeatedName place={place} />
          <div className="flex items-start gap-x-2">
            <AdjustablePropertyTypeFields name={`${name}.${place}`} />
            {!isReadOnly && (
              <IconButton
                icon={Trash2}
                label="Delete Adjustable Property"
                isBesideField
                className="mt-5.5 enabled:hover:text-error"
                onClick={() => remove(place)}
              />
            )}
          </div>
        </Section>
      ))}
      {!isReadOnly && (
        <Section title="Adjustable Property">
          <Button
            condensed
            icon={Plus}
            className="self-start"
            onClick={() => append(newProperty(randomId()), { focusName: `${name}.${fields.length}.name` })}
          >
            Add Adjustable Property
          </Button>
        </Section>
      )}
    </div>
  );
}

/**
 * Watches the names in a component of its own, so that typing renders the messages again and not
 * the whole list.
 */
function RepeatedName({ place }: { place: number }) {
  const properties: (PropertyValues | undefined)[] = useWatch({ name }) ?? [];
  const names = properties.map((property) => property?.name);
  const own = names[place] ?? '';
  // The message stands at each property that has the repeated name, not just at the later one.
  if (!repeatedNames(names).has(own)) return null;
  return (
    <p role="alert" className="pb-1 text-error">
      Cannot create two adjustable properties with the same name {own}
    </p>
  );
}
