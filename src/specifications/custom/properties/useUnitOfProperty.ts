import { use } from 'react';
import type { EnumAdjustablePropertyType } from '../../../api/generated/enumerations/EnumAdjustablePropertyType.ts';
import { returnUnitForAdjustableProperty, typeNameOf } from '../../../domain/adjustable-properties.ts';
import { findUnitByAdjustableTypeName, suffixForTypedUnit } from '../../../domain/display-units.ts';
import { MeasurementsContext } from '../../version/units.ts';
import { blockOf } from './property-form.ts';

const none = {};

/** The unit of the limits, which are held in SI. */
export const useUnitOfProperty = (type: EnumAdjustablePropertyType) =>
  returnUnitForAdjustableProperty(typeNameOf(type), use(MeasurementsContext) ?? none);

/** The unit in which setups read the named values and steps, which are kept as they are typed. */
export const useUnitOfChoices = (type: EnumAdjustablePropertyType) =>
  suffixForTypedUnit(findUnitByAdjustableTypeName(blockOf(type) ?? '', use(MeasurementsContext)));
