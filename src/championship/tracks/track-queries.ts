/** The queries that show tracks or their layouts. */
export const trackQueries = [
  'GetBasicTrackList',
  'GetTrackInfo',
  'GetTracksPageInfo',
  'GetTrackLayoutInfo',
  'GetTrackLayoutNamesWithIDs',
  'GetTrackLayoutsForEventEditPage',
  'GetTrackLayoutWithMap',
] as const;
