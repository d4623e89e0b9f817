import type { EnumLapType } from '../../../api/generated/enumerations/EnumLapType.ts';
import type { LaptimeThresholdBandInput } from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import { mergeRecord, type Versions } from '../../../domain/mergeRecord.ts';
import type { RunSheet } from '../../../runs/data/run-sheet.ts';

/** As it is being edited: an empty text is nothing. The bound is in seconds. */
export interface Band {
  lapType: EnumLapType | '';
  upperBound: string;
}
export type Bands = readonly Band[];

const USUAL = ['PUSH', 'PREP', 'COOL'] as const;

/** The stored bands, else one for each of the usual lap types that the race series has. */
export function bandsOf(stored: RunSheet['laptimeThresholds'] | undefined, lapTypes: readonly EnumLapType[]): Bands {
  const bands = stored?.bands?.filter(notNullish) ?? [];
  if (!bands.length) return USUAL.map((type) => ({ lapType: lapTypes.includes(type) ? type : '', upperBound: '' }));
  return bands.map(({ lapType, upperBound }) => ({ lapType: lapType ?? '', upperBound: `${upperBound ?? ''}` }));
}

/** Without any bound the bands say nothing, which is stored as no bands at all. */
export const isAllEmpty = (bands: Bands) => bands.every(({ upperBound }) => upperBound === '');

/** What the server gets, or null while something is missing. Only the last band may have no bound: it takes the rest. */
export function toInput(bands: Bands): LaptimeThresholdBandInput[] | null {
  if (isAllEmpty(bands)) return [];
  const isComplete = bands.every(({ lapType, upperBound }, i) => lapType && (upperBound || i === bands.length - 1));
  if (!isComplete) return null;
  return bands.map(({ lapType, upperBound }) => ({
    lapType: lapType as EnumLapType,
    upperBound: upperBound === '' ? undefined : Number.parseFloat(upperBound),
  }));
}

/** What two people have made of the bands: each band is that of whoever has changed it. */
export const mergeBands = ({ opened, stored, edited }: Versions<Bands>): Bands =>
  mergeRecord({ opened: { bands: opened }, stored: { bands: stored }, edited: { bands: edited } }).record.bands;
