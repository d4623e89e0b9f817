import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';

/** Kept for all tyre grids of this machine. */
export const usePressureUnitOfTyres = () => useLocalStorage<EnumPressureUnit>('tyres.eventTyres.pressureUnit', 'BAR');
