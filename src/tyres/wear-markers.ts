/** Where a tyre's tread is measured, from the outer shoulder to the inner one. */
export const wearMarkerNames = ['O1', 'OM2', 'M3', 'MI4', 'I5'] as const;
export type WearMarker = (typeof wearMarkerNames)[number];

/** m */
export type WearMarkers = { readonly [Name in WearMarker]?: number | null };

/** The depths as the server takes them: all five, in their order, also those that were not measured. */
export const mapWearMarkers = (depths?: WearMarkers | null): [WearMarker, number | null][] =>
  wearMarkerNames.map((name) => [name, depths?.[name] ?? null]);
