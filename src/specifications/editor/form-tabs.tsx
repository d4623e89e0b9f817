// Tabs that stand in the editor's one form. Its Save stores them together.
import { useFieldArray } from 'react-hook-form';
import { useGetAllCalculationsQuery } from '../../api/generated/operations/GetAllCalculations.ts';
import { notNullish } from '../../domain/guards.ts';
import { Section } from '../../records/Section.tsx';
import { TreeFormRow } from '../../records/TreeFormRow.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { Minus, Plus } from '../../ui/icons.ts';
import { EnumField } from '../fields/EnumField.tsx';
import { NumberListField } from '../fields/NumberListField.tsx';
import { SpecField } from '../fields/SpecField.tsx';
import { TextListField } from '../fields/TextListField.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';

/**
 * Each name is a path into rBrakeBias, so the seven fields fill one object of the form.
 */
export const BrakesPage = () => (
  <div className="grid max-w-160 grid-cols-3 gap-x-4 gap-y-2 p-3">
    <SpecField name="rBrakeBias.minValue" label="Min %" suffix="%" as="number" />
    <SpecField name="rBrakeBias.maxValue" label="Max %" suffix="%" as="number" />
    <SpecField name="rBrakeBias.step" label="Step" suffix="%" as="number" />
    <NumberListField name="rBrakeBias.values" label="Values" skipsGaps />
    <TextListField name="rBrakeBias.valueNames" label="Value Names" />
    <EnumField name="rBrakeBias.unit" label="Unit" values={['PERCENT', 'RATIO']} />
    <SpecField
      name="rBrakeBias.sign"
      label="Sign"
      as="checkbox"
      toolTip="Always show +/- sign when displaying values"
    />
  </div>
);

/**
 * The keys are part of the field names and have to match the stored blocks; the texts are for
 * show. One more entry makes a whole section with all its fields.
 */
const masses = { base: 'Base', driver: 'Driver', setupEquip: 'Setup Equipment' };

/**
 * Gives each of the three blocks the same seven figures, 21 fields in all: for driver,
 * mass.driver.mass, then COGx to COGz and Ixx to Izz. The unit goes by the kind of figure, so
 * masses, lengths and inertias each follow their own choice on the measurements tab.
 */
export const MassPage = () => (
  <div className="grid max-w-224 grid-cols-3 gap-4 p-3">
    {Object.entries(masses).map(([block, label]) => (
      <Section key={block} title={label}>
        <SpecField name={`mass.${block}.mass`} label={`${label} Mass`} unit="masses" />
        {['COGx', 'COGy', 'COGz'].map((name) => (
          <SpecField key={name} name={`mass.${block}.${name}`} label={name} unit="lengths" />
        ))}
        {['Ixx', 'Iyy', 'Izz'].map((name) => (
          <SpecField key={name} name={`mass.${block}.${name}`} label={name} unit="inertias" />
        ))}
      </Section>
    ))}
  </div>
);

/** The places that every car has. */
const FIXED = 6;

/**
 * Edits the sockets as rows of a field array. Places 0 to 5 have a locked name and can't be
 * removed; from place 6 on, a name is required and the row can go unless the version is read-only.
 * This is told by position alone, so nothing may be put in before the fixed rows. Adding at the
 * end and removing from place 6 on keep them where they are.
 */
export function SocketsPage() {
  const { isReadOnly } = useChassisSpecContext();
  // The id comes from useFieldArray and serves as the key. With the place as key, removing a row
  // would leave its input to the row that moves up.
  const { fields, append, remove } = useFieldArray({ name: 'sockets' });
  // The label counts from one and the field name from zero: place 6 is "Socket 7" at
  // sockets.6.name. When it is removed, the rows after it move up and are numbered anew. An added
  // row starts with an empty name, which has to be filled in because its place is past the fixed
  // ones.
  return (
    <div className="flex max-w-96 flex-col p-3">
      {fields.map(({ id }, place) => (
        <div key={id} className="flex items-start gap-1">
          <SpecField
            name={`sockets.${place}.name`}
            label={`Socket ${place + 1}`}
            labelClassName="sr-only"
            required={place >= FIXED}
            disabled={place < FIXED}
          />
          {place >= FIXED && !isReadOnly && (
            <IconButton
              icon={Minus}
              label="Remove socket"
              isBesideField
              className="mt-0.5"
              onClick={() => remove(place)}
            />
          )}
        </div>
      ))}
      {!isReadOnly && (
        <h2 className="flex items-center gap-1 font-semibold text-strong">
          Add New Socket
          <IconButton icon={Plus} label="Add socket" onClick={() => append({ name: '' })} />
        </h2>
      )}
    </div>
  );
}

/**
 * Offers all calculations, not just those of this version, and keeps the chosen ids in the form's
 * calculationIDs.
 */
export function CalculationsPage() {
  const { isReadOnly } = useChassisSpecContext();
  const { data, isError } = useGetAllCalculationsQuery();
  // Nulls have to go first, since the second filter takes the name out of each item. That one
  // drops calculations whose name is null or ''. Until the data is there, the result is undefined
  // and not an empty list.
  const named = data?.calculations?.items?.filter(notNullish).filter(({ name }) => name);
  return (
    <div className="max-w-160 p-3">
      <TreeFormRow
        name="calculationIDs"
        label="Calculations"
        data={named?.map(({ _id, name }) => ({ value: _id, label: name ?? '' }))}
        isError={isError}
        isReadOnly={isReadOnly}
      />
    </div>
  );
}

/** Released versions show it to be copied from; there is no Save. */
export const ChangesFilterPage = () => (
  <div className="flex max-w-160 flex-col p-3">
    <TextListField name="setupChangesFilter.whiteListFilter" label="Whitelist:" as="textarea" rows={6} isAlwaysOpen />
    <TextListField name="setupChangesFilter.blackListFilter" label="Blacklist:" as="textarea" rows={6} isAlwaysOpen />
  </div>
);
