/*
 * Works out championship and live standings from a fixed finishing order and writes the same
 * object into several sessions. Our cars are inserted among invented rivals, and position in that
 * order determines points, rank and live position alike. It needs two cars and at least two
 * events.
 */
import { update } from '../write.ts';
import type { Demo } from './add.ts';
import type { Car, DemoEvent } from './championship.ts';
import { racePoints } from './regulations.ts';

interface Entry {
  startNumber: string;
  acronyms: string[];
  car?: Car;
}

/** The cars of other teams have no records here. They are known by what the timing shows of them. */
const rivals: Record<'gt' | 'formula', Entry[]> = {
  gt: [
    { startNumber: '12', acronyms: ['LIN', 'OKA'] },
    { startNumber: '31', acronyms: ['BRO', 'SIL'] },
    { startNumber: '55', acronyms: ['MEY', 'DUP'] },
    { startNumber: '90', acronyms: ['KOV', 'ROS'] },
  ],
  formula: ['3 LUN', '9 VAS', '14 TEI', '33 HOL', '71 ORT'].map((one) => {
    // "14 TEI" becomes start number 14 with one driver, TEI.
    const [startNumber, acronym] = one.split(' ');
    return { startNumber, acronyms: [acronym] };
  }),
};

/** Our two cars were second and fifth in the first race, and run in that order again. */
export function addStandings({ context }: Demo, series: keyof typeof rivals, cars: Car[], events: DemoEvent[]) {
  const { store } = context;
  const [second, fifth] = cars.map((car): Entry => {
    const acronyms = car.driverIDs.map((id) => store.get('Person', id)?.acronym);
    return { startNumber: store.get('Contestant', car.contestantID)?.startNumber, acronyms, car };
  });
  // The second insertion counts our first car already: index 4 is fifth place only after index 1
  // has been filled. toSpliced returns a copy, so the rivals stay as they are.
  const order = rivals[series].toSpliced(1, 0, second).toSpliced(4, 0, fifth);
  // One inner list per car, with an entry per driver; drivers who share a car get the same full
  // points. Rivals have no car, so their IDs stay undefined.
  const rows = order.map(({ startNumber, acronyms, car }, place) =>
    acronyms.map((acronym, driver) => ({
      startNumber,
      acronym,
      contestantID: car?.contestantID,
      driverID: car?.driverIDs[driver],
      points: racePoints[place],
      rank: place + 1,
      prevRacePositions: [place + 1],
    })),
  );
  // The indexes 1 and 4 of the team points must match the places inserted above. Live standings
  // list a car once, under its first driver.
  const standings = {
    driverChampionshipStandings: rows.flat(),
    teamChampionshipStandings: [
      {
        teamID: store.get('Contestant', cars[0].contestantID)?.teamID,
        contestantIDs: cars.map(({ contestantID }) => contestantID),
        points: racePoints[1] + racePoints[4],
        rank: 1,
      },
    ],
    liveStandings: rows.map(([{ startNumber, acronym, driverID }], place) => ({
      startNumber,
      acronym,
      driverID,
      position: place + 1,
    })),
  };
  const [{ sessions: first }, { sessions: current }] = events;
  // Written to the last session of the first event and to those sessions of the second that have
  // runs.
  for (const { id } of [first[first.length - 1], ...current.filter(({ runs }) => runs)]) {
    update(context, 'Session', id, standings);
  }
}
