import type { EnumAdjustablePropertyType } from '../../../api/generated/enumerations/EnumAdjustablePropertyType.ts';
import { NamedValuesField } from '../../fields/NamedValuesField.tsx';
import { useUnitOfChoices } from './useUnitOfProperty.ts';

interface AdjustableKeyValuePairsProps {
  /** Where the form holds the block of the property. */
  name: string;
  type: EnumAdjustablePropertyType;
}

/** The values that a setup offers, by their names. */
export const AdjustableKeyValuePairs = ({ name, type }: AdjustableKeyValuePairsProps) => (
  <NamedValuesField
    name={`${name}.namedValues`}
    suffix={useUnitOfChoices(type)}
    isText={type === 'STRING'}
    newName="newName"
    addText="Add New Key/Value Pair"
    removeText="Delete Adjustable Property"
  />
);
