import { groupBy } from 'es-toolkit';
import type { GetTyreWearForRunSheetQuery } from '../../api/generated/types.ts';
import { type Corner, isLeft } from '../../domain/corners.ts';
import { notNullish } from '../../domain/guards.ts';
import { onceFor } from '../../domain/onceFor.ts';
import { type WearMarker, type WearMarkers, wearMarkerNames } from '../../tyres/wear-markers.ts';

/** Each tyre's measurements, in the order in which they were taken. */
export const wearsByTyre = onceFor(({ tyreWears }: GetTyreWearForRunSheetQuery) =>
  groupBy(tyreWears?.items?.filter(notNullish) ?? [], ({ tyreID }) => tyreID ?? ''),
);

export type TyreWear = NonNullable<NonNullable<NonNullable<GetTyreWearForRunSheetQuery['tyreWears']>['items']>[number]>;

export const wearAtRun = (wears: readonly TyreWear[] | undefined, runSheetID: string) =>
  wears?.find((wear) => wear.runSheetID === runSheetID);

/** From left to right as one looks down on the car: the outer shoulders stand outside. */
export const markersOf = (corner: Corner): readonly WearMarker[] =>
  isLeft(corner) ? wearMarkerNames : wearMarkerNames.toReversed();

/** The tread that was left at this run or, as `isDelta`, what had gone of it since the first measurement; m. */
export function shownDepth(
  wears: readonly TyreWear[] | undefined,
  runSheetID: string,
  marker: WearMarker,
  isDelta: boolean,
): number | undefined {
  const depthAt = (wear?: TyreWear) => (wear?.wearMarkers as WearMarkers | null | undefined)?.[marker] ?? undefined;
  const depth = depthAt(wearAtRun(wears, runSheetID));
  if (!isDelta || depth === undefined) return depth;
  const first = depthAt(wears?.[0]);
  return first === undefined ? undefined : first - depth;
}
