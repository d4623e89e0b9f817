/*
 * Holds the race tracks of the demo and stores each with its layouts. The key type is derived from
 * the table, and the result maps every key to the new IDs, so other code can refer to a track by
 * key. A track added to the table must also be added to addTracks, or the types no longer match.
 */
import type { Add } from './add.ts';

/** Lengths in metres, times in seconds. */
const tracks = {
  karlsholm: {
    name: 'Karlsholm Ring',
    acronym: 'KAR',
    altitude: 42,
    timeZone: 'Europe/Stockholm',
    coordinates: [12.86, 56.67],
    layouts: [
      { name: 'Grand Prix', acronym: 'GP', lapLengthOfficial: 4712, pitLoss: 31.5 },
      { name: 'National', acronym: 'NAT', lapLengthOfficial: 2890, pitLoss: 28 },
    ],
  },
  sereno: {
    name: 'Autodromo Sereno',
    acronym: 'SER',
    altitude: 236,
    timeZone: 'Europe/Rome',
    coordinates: [9.67, 45.69],
    layouts: [{ name: 'Full circuit', acronym: 'FC', lapLengthOfficial: 5104, pitLoss: 34 }],
  },
  adler: {
    name: 'Port Adler Street Circuit',
    acronym: 'ADL',
    altitude: 3,
    timeZone: 'Europe/Berlin',
    coordinates: [10.14, 54.32],
    layouts: [{ name: 'Harbour', acronym: 'HAR', lapLengthOfficial: 3120, pitLoss: 22 }],
  },
  docks: {
    name: 'Marle Docks Circuit',
    acronym: 'MAR',
    altitude: 6,
    timeZone: 'Europe/Lisbon',
    coordinates: [-9.13, 38.7],
    layouts: [{ name: 'Docks', acronym: 'DOC', lapLengthOfficial: 2986, pitLoss: 24 }],
  },
};

export type TrackKey = keyof typeof tracks;

function addTrack(add: Add, key: TrackKey) {
  // Layouts and coordinates are taken out because they are stored differently: the first as
  // records of their own, the second as a point with the longitude first.
  const { layouts, coordinates, ...track } = tracks[key];
  const id = add('Track', { ...track, geoLocation: { type: 'Point', coordinates } });
  // The track has to be added before, as its layouts carry its ID. A lap of 4712 m gives 4716 for
  // car data, 4532 for the in lap and 4852 for the out lap.
  const layoutIDs = layouts.map((layout) =>
    add('TrackLayout', {
      ...layout,
      trackID: id,
      direction: 'CLOCKWISE',
      NSectorsTiming: 3,
      lapLengthCarData: layout.lapLengthOfficial + 4,
      lapLengthInLapOfficial: layout.lapLengthOfficial - 180,
      lapLengthOutLapOfficial: layout.lapLengthOfficial + 140,
      pitLength: 340,
    }),
  );
  // The length is that of the first layout, so the main one must head the list.
  return { id, layoutIDs, length: layouts[0].lapLengthOfficial, name: track.name, coordinates };
}

export type Tracks = Record<TrackKey, ReturnType<typeof addTrack>>;

export const addTracks = (add: Add): Tracks => ({
  karlsholm: addTrack(add, 'karlsholm'),
  sereno: addTrack(add, 'sereno'),
  adler: addTrack(add, 'adler'),
  docks: addTrack(add, 'docks'),
});
