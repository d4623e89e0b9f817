/*
 * Shows the fields of one adjustable property, which depend on its type. A type with limits gets a
 * choice between named values and a range, or free text for a string; other types except BOOLEAN
 * get only the simulation checkbox. `name` is the path of the property in the form, and the parts
 * below extend it to reach their own values.
 */
import { useState } from 'react';
import { useWatch } from 'react-hook-form';
import { EnumAdjustablePropertyType } from '../../../api/generated/enumerations/EnumAdjustablePropertyType.ts';
import { StyledSelect } from '../../../ui/stateful-form/StyledSelect.tsx';
import { EnumField } from '../../fields/EnumField.tsx';
import { SpecField } from '../../fields/SpecField.tsx';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';
import { AdjustableKeyValuePairs } from './AdjustableKeyValuePairs.tsx';
import { AdjustableRangeFields } from './AdjustableRangeFields.tsx';
import { blockOf, hasLimits, type PropertyValues } from './property-form.ts';

/** What a property is called and measures, and the values that it may have. */
export function AdjustablePropertyTypeFields({ name }: { name: string }) {
  // Watched, so that the fields change as soon as another type is chosen. Without a type, the
  // empty string keeps the simulation checkbox away.
  const type: PropertyValues['type'] = useWatch({ name: `${name}.type` }) ?? '';
  return (
    <div className="grid flex-1 grid-cols-4 gap-x-4 gap-y-2 max-md:grid-cols-2">
      <SpecField name={`${name}.name`} label="Name" required />
      <EnumField
        name={`${name}.type`}
        label="Property Type"
        required
        values={Object.values(EnumAdjustablePropertyType)}
      />
      {hasLimits(type) ? (
        <Limits key={type} name={name} type={type as EnumAdjustablePropertyType} />
      ) : (
        type && type !== 'BOOLEAN' && <UseInSimulation name={name} />
      )}
      <SpecField name={`${name}.description`} label="Description" />
    </div>
  );
}

/**
 * Rendered with the type as its key, so another type mounts it anew and the choice below is made
 * again from that type's block.
 */
function Limits({ name, type }: { name: string; type: EnumAdjustablePropertyType }) {
  const { isReadOnly } = useChassisSpecContext();
  // The block depends on the type, as `adjustableLength` does for a length, so the limits of one
  // type aren't shown under another.
  const block = `${name}.${blockOf(type)}`;
  const pairs: unknown[] | undefined = useWatch({ name: `${block}.namedValues` });
  // Stored pairs decide only the first choice. Afterwards the select alone does, so the pairs stay
  // in view when the last of them is removed, and can be chosen before there are any.
  const [isNamed, setNamed] = useState(!!pairs?.length);
  // A string without pairs is free input: `range` is then selected, but neither the pairs nor the
  // range fields appear.
  return (
    <>
      <StyledSelect
        label="Type:"
        canFail
        disabled={isReadOnly}
        value={isNamed ? 'pairs' : 'range'}
        onChange={({ currentTarget }) => setNamed(currentTarget.value === 'pairs')}
      >
        <option value="range">{type === 'STRING' ? 'User input string' : 'Min / Max / Steps'}</option>
        <option value="pairs">Key / Value Pairs</option>
      </StyledSelect>
      <UseInSimulation name={name} />
      {isNamed && (
        <div className="col-span-3 pb-2 max-md:col-span-full">
          <AdjustableKeyValuePairs name={block} type={type} />
        </div>
      )}
      {!isNamed && type !== 'STRING' && <AdjustableRangeFields name={block} type={type} />}
    </>
  );
}

const UseInSimulation = ({ name }: { name: string }) => (
  // On the line of the fields beside it.
  <div className="pt-6">
    <SpecField name={`${name}.useInSimulation`} label="Use In Simulation" as="checkbox" />
  </div>
);
