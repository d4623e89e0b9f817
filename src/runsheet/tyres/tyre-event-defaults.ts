import { createContext, use } from 'react';
import { type Corner, corners } from '../../domain/corners.ts';
import type { RunSheet } from '../../runs/data/run-sheet.ts';

/** Pa */
interface TyreDefaults {
  pTyreMin?: number | null;
  pTyreTarget?: number | null;
  pTyreStartRun?: number | null;
}
type EventDefaults = { readonly [Name in `tyreDefaults${'' | 'Wet'}${Corner}`]?: TyreDefaults | null };
type Pressures = Record<Corner, TyreDefaults | null | undefined>;

interface MountedTyre {
  _id: string;
  type?: string | null;
}

/** What the event says for each corner's tyre: a wet one has values of its own. */
export const getEventTyreDefaults = (
  runSheet: { readonly [Name in `tyre${Corner}`]?: Pick<NonNullable<RunSheet['tyreFL']>, 'tyreID'> | null },
  event: EventDefaults,
  tyres: readonly MountedTyre[],
) =>
  Object.fromEntries(
    corners.map((corner) => {
      const tyre = tyres.find(({ _id }) => _id === runSheet[`tyre${corner}`]?.tyreID);
      return [corner, event[`tyreDefaults${tyre?.type === 'Wet' ? 'Wet' : ''}${corner}`]];
    }),
  ) as Pressures;

const placesOfTypes: Record<string, '' | 'Wet' | undefined> = { Dry: '', Wet: 'Wet' };

/** What a set of dry or of wet tyres must have at least, where the event says so. */
export function getEventMinimumPressure(event: EventDefaults, corner: Corner, type?: string | null) {
  const place = placesOfTypes[type ?? ''];
  return place === undefined ? undefined : event[`tyreDefaults${place}${corner}`]?.pTyreMin;
}

interface TyreEventDefaults {
  pressures: Pressures;
  /** The event has arrived. */
  isAvailable: boolean;
  getTargetPressureByCorner: (corner: Corner) => number | null | undefined;
  getMinimumPressure: (corner: Corner, type?: string | null) => number | null | undefined;
}

export const TyreEventDefaultsContext = createContext<TyreEventDefaults | undefined>(undefined);

export function useTyreEventDefaults(): TyreEventDefaults {
  const defaults = use(TyreEventDefaultsContext);
  if (!defaults) throw new Error('useTyreEventDefaults must be used within TyreEventDefaultsProvider');
  return defaults;
}
