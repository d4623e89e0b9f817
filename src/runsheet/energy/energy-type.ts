import type { EnumEnergyType } from '../../api/generated/enumerations/EnumEnergyType.ts';
import type { BlockOf } from '../blocks/run-sheet-style.ts';

/** Older styles tell an electric car by their marker only. */
export const energyTypeOf = ({
  energyType,
  style,
}: Pick<BlockOf<'FuelBlock'>, 'energyType' | 'style'>): EnumEnergyType =>
  energyType ?? (style === 'FE' ? 'ELECTRIC' : 'COMBUSTION');
