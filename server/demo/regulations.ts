import { type Demo, degrees, mm } from './add.ts';
import type { DemoEvent } from './championship.ts';

/** For the first ten of a race. */
export const racePoints = [25, 18, 15, 12, 10, 8, 6, 4, 2, 1];

/** Points for a race, and for pole position. */
export function addPointsSystems({ add }: Demo) {
  const race = {
    positionalDriverPoints: racePoints,
    positionalTeamPoints: racePoints,
    positionalCompletionMinRatio: 0.75,
  };
  return {
    pointsSystemRaceDefaultIDs: [add('PointsSystem', { name: 'Race', sessionType: 'Race', ...race })],
    pointsSystemQualiDefaultIDs: [
      add('PointsSystem', { name: 'Pole position', sessionType: 'Qualifying', positionalDriverPoints: [2] }),
    ],
  };
}

const cars = [
  { make: 'Halden', carSpec: 'H24 GT', highlightColour: '#0ea5e9', mass: 1310, power: 392_000, ride: 54, wing: 6 },
  { make: 'Norvane', carSpec: 'N3 GT', highlightColour: '#ef4444', mass: 1295, power: 385_000, ride: 52, wing: 5 },
  { make: 'Castell', carSpec: 'CR-S', highlightColour: '#eab308', mass: 1325, power: 401_000, ride: 56, wing: 7 },
];

/** What the organiser allows each make in the sessions of an event. */
export function addBop({ add }: Demo, event: DemoEvent) {
  event.sessions.forEach(({ id: sessionID }, index) => {
    add('Bop', {
      name: `Bulletin ${index + 1}`,
      sessionID,
      sessionBop: { fuelType: 'E20', tyreModel: 'Astera C2', mRefuelRateMax: 2.1, xStintlengthMax: 3900 },
      carBop: cars.map(({ mass, power, ride, wing, ...car }) => ({
        ...car,
        homologation: 'GT',
        modelYear: '2026',
        mCarWeightEmptyMin: mass + 5 * index,
        PEngineMax: power,
        hRideFmin: mm(ride),
        hRideRmin: mm(ride + 6),
        aWingRmin: degrees(wing),
        mFuelMassCapacityMax: 88,
      })),
    });
  });
}
